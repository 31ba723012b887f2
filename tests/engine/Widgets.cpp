/*
 * Operates widgets with simulated fingers, a mouse wheel and a keyboard, and checks their
 * callbacks, scroll positions and layout. Widgets are placed by their centre, so a list of 200 x
 * 300 at (500, 300) covers x from 400 to 600 and y from 150 to 450, with y pointing up. Scrolling
 * and page turns take time and need advance before their result is read. Items that are added or
 * resized get their places with the next step or with layoutNow.
 */
#include "engine/drawing/FillSprite.h"
#include "engine/files/Files.h"
#include "engine/input/TouchDispatcher.h"
#include "engine/nodes/Layer.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/CheckBox.h"
#include "engine/widgets/EditBox.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/ListView.h"
#include "engine/widgets/PageView.h"
#include "engine/widgets/Slider.h"
#include "engine/widgets/TableView.h"
#include "engine/widgets/Text.h"
#include "tests/engine/Stage.h"

using namespace engine;
using namespace engine::testing;

namespace {

RefPtr<Button> buttonOf(Size size) {
    auto button = Button::create();
    button->setSize(size);
    return button;
}

// Records the touch phases that a widget reports, such as "012".
void record(Widget* widget, std::string& phases) {
    // Adds one digit per phase: 0 for a press, 1 for a move, 2 for a release on the widget and 3
    // for a cancelled touch. The string is captured by reference and must live as long as the
    // widget can report.
    widget->onTouch(
        [&phases](Widget*, ETouchPhase phase) { phases += static_cast<char>('0' + static_cast<int>(phase)); });
}

} // namespace

TEST_F(Stage, AButtonIsClickedOnlyIfReleasedOnIt) {
    const auto popup = Node::create();
    put(popup);
    auto button = buttonOf({100, 40});
    popup->addChild(button);
    std::string phases;
    int clicks = 0;
    record(button, phases);
    button->onClick([&](Widget*) {
        ++clicks;
        popup->removeFromParent();
    });

    // The button reaches from x = 450 to 550. The drag makes five moves, hence five ones, and
    // lifts the finger outside, which gives a 3 instead of a 2.
    drag({500, 300}, {700, 300});
    EXPECT_EQ(phases, "0111113");
    EXPECT_EQ(clicks, 0);

    button->setEnabled(false);
    tap(button);
    EXPECT_EQ(clicks, 0);

    phases.clear();
    button->setEnabled(true);
    tap(button);
    EXPECT_EQ(phases, "02");
    EXPECT_EQ(clicks, 1);
    // The click has removed the popup together with the button whose callback was running.
    EXPECT_TRUE(scene->children().empty());
}

TEST_F(Stage, AButtonThatIsHiddenWhilePressedIsNotClicked) {
    const auto panel = Node::create();
    put(panel);
    auto button = buttonOf({100, 40});
    panel->addChild(button);
    std::string phases;
    record(button, phases);
    button->onClick([](Widget*) { FAIL(); });
    press(0, {500, 300});
    // Hiding the parent is enough. The finger is still on the button's place when it is lifted,
    // but the touch ends as cancelled.
    panel->setVisible(false);
    lift(0, {500, 300});
    EXPECT_EQ(phases, "03");
}

TEST_F(Stage, TheTopmostWidgetTakesTheTouchUnlessItPassesItOn) {
    std::string lower, upper;
    record(put(buttonOf({100, 100})), lower);
    // This button is added later and therefore covers the middle of the first one.
    auto top = put(buttonOf({50, 50}));
    record(top, upper);

    tap(top);
    EXPECT_EQ(upper, "02");
    EXPECT_EQ(lower, "");

    top->setPassTouches(true);
    tap(top);
    EXPECT_EQ(lower, "02");
}

TEST_F(Stage, ADragOver10UnitsScrollsInsteadOfClicking) {
    auto list = ListView::create();
    list->setSize({200, 300});
    put(list);
    for (int i = 0; i < 10; ++i)
        list->push(buttonOf({200, 100}));
    std::string phases;
    int clicks = 0;
    record(list->item(0), phases);
    list->item(0)->onClick([&](Widget*) { ++clicks; });
    int scrolls = 0;
    list->onScroll([&](ScrollView*) { ++scrolls; });
    step();

    // Nine units stay below the limit, so the item is clicked and the list doesn't move.
    drag({500, 400}, {500, 409});
    EXPECT_EQ(clicks, 1);
    EXPECT_EQ(scrolls, 0);

    phases.clear();
    // The finger stays down, which shows that the item loses the touch as soon as the list starts
    // to scroll, not when the finger is lifted.
    drag({500, 400}, {500, 460}, false);
    EXPECT_EQ(phases.back(), '3');
    EXPECT_GT(scrolls, 0);
    EXPECT_GT(list->scrollPercent(), 0);
    lift(0, {500, 460});
    EXPECT_EQ(clicks, 1);

    // Items outside of the list's visible area can't be tapped.
    advance(2);
    list->scrollTo(0);
    // At the start of the list, item 3 would lie between y = 50 and 150. The list ends at 150, so
    // the item is under the finger but cut off.
    press(0, {500, 100});
    EXPECT_FALSE(list->item(3)->highlighted());
}

TEST_F(Stage, OnlyATapPressesAnItemOfAList) {
    auto list = ListView::create();
    list->setSize({200, 300});
    put(list);
    int clicks = 0;
    for (int i = 0; i < 50; ++i) {
        const auto item = buttonOf({200, 100});
        item->onClick([&](Widget*) { ++clicks; });
        list->push(item);
    }
    step();
    const auto clicksAfter = [&](const std::function<void()>& gesture) {
        clicks = 0;
        gesture();
        return clicks;
    };
    // Uses finger 1, because drag uses finger 0 and one of the gestures below needs both at once.
    const auto touch = [] {
        press(1, {500, 300});
        step();
        lift(1, {500, 300});
        step();
    };

    // A slip of 30 units across the list or of 13 along it still counts as a tap, but 60 units
    // across it don't.
    EXPECT_EQ(clicksAfter([&] { drag({500, 300}, {530, 300}); }), 1) << "a tap that slips";
    EXPECT_EQ(clicksAfter([&] { drag({500, 300}, {500, 313}); }), 1) << "a trembling finger, along the list";
    EXPECT_EQ(clicksAfter([&] { drag({500, 300}, {560, 300}); }), 0) << "a swipe across the list";
    EXPECT_EQ(clicksAfter([&] {
                  // After half of the second, the list is still moving. The tap counts
                  // nevertheless, since no finger set the list in motion.
                  list->scrollTo(50, 1, false);
                  advance(0.5);
                  touch();
              }),
              1)
        << "the game scrolls the list, not the player";

    // Moving 150 units in five frames leaves the list rolling when the finger is lifted. The first
    // touch then just stops it, and the second one clicks.
    drag({500, 250}, {500, 400});
    ASSERT_TRUE(list->isScrolling());
    EXPECT_EQ(clicksAfter(touch), 0) << "the finger stops the list";
    EXPECT_FALSE(list->isScrolling());
    EXPECT_EQ(clicksAfter(touch), 1);
    drag({500, 250}, {500, 400});
    advance(0.9);
    ASSERT_TRUE(list->isScrolling());
    EXPECT_EQ(clicksAfter(touch), 1) << "the list has almost stopped";

    // Starts close to the beginning and drags towards it, so the list reaches its end stop
    // quickly. A touch right after that was probably meant to stop the list and isn't a click.
    list->scrollTo(5);
    drag({500, 300}, {500, 100});
    advance(0.1);
    ASSERT_FALSE(list->isScrolling());
    EXPECT_EQ(clicksAfter(touch), 0) << "the list has just stopped at its start";

    // One thumb rests on an item while the other scrolls. A third finger lands on the moving list.
    const float before = list->scrollPercent();
    // Three fingers are down at once, and none of them may click: one rests, one scrolls and one
    // taps the list that the other is moving.
    EXPECT_EQ(clicksAfter([&] {
                  press(2, {450, 200});
                  drag({500, 250}, {500, 400}, false);
                  touch();
                  lift(2, {450, 200});
                  lift(0, {500, 400});
              }),
              0);
    EXPECT_GT(list->scrollPercent(), before);
}

TEST_F(Stage, AListThatCannotScrollCountsTapsThatSlip) {
    auto list = ListView::create();
    list->setSize({200, 300});
    put(list);
    const auto item = buttonOf({200, 100});
    int clicks = 0;
    item->onClick([&](Widget*) { ++clicks; });
    list->push(item);
    step();
    // The item is shorter than the list, so there is nothing to scroll, and 30 units along the
    // list still make a click.
    drag({500, 380}, {500, 410});
    EXPECT_EQ(clicks, 1);
    // Both points are on the item, which covers y from 350 to 450. It is the length of 60 units
    // that prevents the click.
    drag({500, 370}, {500, 430});
    EXPECT_EQ(clicks, 1) << "a swipe";
}

TEST_F(Stage, AListStaysWhereTheFingerLeavesItIfTheGameHasScrolledItMeanwhile) {
    auto list = ListView::create();
    list->setSize({200, 300});
    put(list);
    for (int i = 0; i < 50; ++i)
        list->push(buttonOf({200, 100}));
    step();
    drag({500, 250}, {500, 300}, false);
    // The game scrolls to the end while the finger rests on the list.
    list->scrollTo(100, 1);
    advance(1);
    lift(0, {500, 300});
    advance(1);
    // The finger has moved the list by 50 of 4700 units, about 1%. The list goes back there
    // instead of staying at 100%.
    EXPECT_LT(list->scrollPercent(), 5);
}

TEST_F(Stage, AThumbThatTremblesOnAListDoesNotStopIt) {
    auto list = ListView::create();
    list->setSize({200, 300});
    put(list);
    for (int i = 0; i < 50; ++i)
        list->push(buttonOf({200, 100}));
    step();
    press(1, {450, 200});
    press(0, {500, 250});
    for (float i = 1; i <= 5; ++i) {
        // Both fingers move in the same frame, one by 30 units and the thumb by 4, so the thumb
        // ends at y = 220.
        moveTogether({{0, {500, 250 + 30 * i}}, {1, {450, 200 + 4 * i}}});
        step();
    }
    lift(0, {500, 400});
    step();
    const float flung = list->scrollPercent();
    // Two more units from the resting thumb must not end the roll that the other finger started.
    move(1, {450, 222});
    advance(2);
    const float end = list->scrollPercent();
    EXPECT_GT(end, flung + 1);

    // When the thumb scrolls, it doesn't continue with the speed of the other finger.
    move(1, {450, 240});
    step();
    lift(1, {450, 240});
    advance(0.5);
    // The value was read before the thumb's last 18 units, so neither that move nor a leftover
    // speed may shift the list.
    EXPECT_EQ(list->scrollPercent(), end);
}

TEST_F(Stage, ASliderInAListFollowsTheFinger) {
    auto list = ListView::create();
    list->setSize({400, 300});
    put(list);
    auto slider = Slider::create();
    slider->setSize({400, 100});
    list->push(slider);
    step();
    drag({400, 400}, {600, 400});
    // The slider reaches from x = 300 to 700, so 600 is at 300 of 400 units, or 75%. The list
    // leaves the sideways drag to it.
    EXPECT_EQ(slider->percent(), 75);
}

TEST_F(Stage, AListKeepsItsScrollPositionWhenItGrows) {
    auto list = ListView::create();
    list->setSize({200, 100});
    list->setMargin(10);
    put(list);
    for (const float height : {30.f, 50.f, 70.f})
        list->push(buttonOf({200, height}));
    // Pushing an item doesn't place it yet. The positions below need the layout first.
    list->layoutNow();
    // The heights 30, 50 and 70 and two gaps of 10 add up to 170. The first item's top is there,
    // and the second one's is at 170 - 30 - 10 = 130.
    EXPECT_EQ(list->innerSize().height, 170);
    EXPECT_EQ(list->item(0)->boundingBox().top(), 170);
    EXPECT_EQ(list->item(1)->boundingBox().top(), 130);
    EXPECT_EQ(list->item(2)->boundingBox().y, 0);
    EXPECT_EQ(list->scrollPercent(), 0);
    EXPECT_EQ(list->item(3), nullptr);

    list->scrollTo(100);
    // A new item at the end makes the content grow by 50 at the bottom and moves the others up
    // within it. What the player sees must stay where it is, so positions on the screen are
    // compared.
    const float top = list->item(2)->toWorld({0, 0}).y;
    list->push(buttonOf({200, 40}));
    step();
    EXPECT_EQ(list->item(2)->toWorld({0, 0}).y, top);

    auto first = buttonOf({200, 20});
    list->insert(first, 0);
    list->layoutNow();
    EXPECT_EQ(list->item(0), first.get());
    EXPECT_EQ(first->boundingBox().top(), list->innerSize().height);
}

TEST_F(Stage, AListCanChangeWhileItScrolls) {
    auto list = ListView::create();
    list->setSize({200, 100});
    put(list);
    for (int i = 0; i < 20; ++i)
        list->push(buttonOf({200, 50}));
    step();
    list->scrollTo(100);

    // Scroll to the top while the list gets shorter.
    list->scrollTo(0, 0.5f);
    advance(0.1);
    for (int i = 0; i < 10; ++i)
        list->remove(5);
    advance(1);
    EXPECT_EQ(list->scrollPercent(), 0);

    // One item grows by as much as another shrinks.
    list->item(0)->setSize({200, 80});
    list->item(1)->setSize({200, 20});
    step();
    EXPECT_EQ(list->item(0)->boundingBox().top(), list->innerSize().height);
}

TEST_F(Stage, AScrollThatATouchInterruptsIsCompleted) {
    auto list = ListView::create();
    list->setSize({200, 100});
    put(list, {200, 300});
    for (int i = 0; i < 9; ++i)
        list->push(buttonOf({200, 50}));
    int ended = 0;
    // The comparison gives 0 or 1, so this counts the events of one kind and ignores the others.
    list->onEvent([&](Widget*, int event) { ended += event == ScrollView::SCROLL_ENDED; });
    step();
    // The list is pulled beyond its start, and touched while it returns.
    drag({200, 310}, {200, 270});
    EXPECT_LT(list->scrollPercent(), 0);
    press(0, {200, 300});
    step();
    lift(0, {200, 300});
    advance(1);
    EXPECT_EQ(list->scrollPercent(), 0);
    // The interrupted return and its completion together report a single end.
    EXPECT_EQ(ended, 1);

    auto pages = PageView::create();
    pages->setSize({400, 200});
    put(pages, {700, 300});
    for (int i = 0; i < 3; ++i)
        pages->addPage(Widget::create());
    pages->scrollToPage(1);
    advance(0.1);
    press(0, {700, 300});
    step();
    lift(0, {700, 300});
    advance(1);
    // Either page is fine, but the view must not stop between two of them. Each page is as wide as
    // the view, so a resting position is a multiple of 400.
    EXPECT_EQ(pages->innerPosition().x, -400.f * static_cast<float>(pages->currentPage()));
}

TEST_F(Stage, ASwipeTurnsThePageAndReportsItOnce) {
    auto pages = PageView::create();
    pages->setSize({400, 200});
    put(pages);
    for (int i = 0; i < 3; ++i)
        pages->addPage(Widget::create());
    int turned = 0;
    pages->onEvent([&](Widget*, int event) { turned += event == PageView::TURNED; });

    // A swipe of 60 units turns the page, although that is far less than half of the width of 400.
    // The page number changes when the turn is complete, not when the finger is lifted.
    drag({600, 300}, {540, 300});
    EXPECT_EQ(pages->currentPage(), 0);
    advance(0.5);
    EXPECT_EQ(pages->currentPage(), 1);
    EXPECT_EQ(turned, 1);

    // There are three pages, so page 7 doesn't exist and the call changes nothing.
    pages->scrollToPage(7);
    advance(0.5);
    EXPECT_EQ(pages->currentPage(), 1);
    // Setting the page directly jumps there without an event, unlike scrolling to it.
    pages->setCurrentPage(2);
    EXPECT_EQ(pages->currentPage(), 2);
    EXPECT_EQ(turned, 1);

    // A turn that takes no time is still reported, at the latest with the next step.
    pages->setScrollSeconds(0);
    pages->scrollToPage(1);
    step();
    EXPECT_EQ(pages->currentPage(), 1);
    EXPECT_EQ(turned, 2);

    // Fewer new pages replace the old ones.
    pages->removeAllChildren();
    pages->addPage(Widget::create());
    // The view was on page 1, which no longer exists, so both the page number and the position go
    // back to 0.
    EXPECT_EQ(pages->currentPage(), 0);
    EXPECT_EQ(pages->innerPosition().x, 0);
}

TEST_F(Stage, ADragScrollsTheViewOfItsDirection) {
    auto pages = PageView::create();
    pages->setSize({400, 200});
    put(pages);
    auto list = ListView::create();
    list->setSize({400, 200});
    pages->addPage(list);
    pages->addPage(Widget::create());
    for (int i = 0; i < 9; ++i)
        list->push(buttonOf({400, 50}));
    step();

    // The finger moves 60 units up and 10 to the side, so the list inside the page scrolls. It
    // stays down for the sideways move that follows.
    drag({500, 300}, {510, 360}, false);
    EXPECT_GT(list->scrollPercent(), 0);
    EXPECT_EQ(pages->scrollPercent(), 0);
    // The view that first reacted to the drag keeps the finger.
    move(0, {300, 360});
    EXPECT_EQ(pages->scrollPercent(), 0);
    lift(0, {300, 360});
    advance(2);

    const float before = list->scrollPercent();
    // This drag is mainly sideways and turns the page. The list under the finger must not move at
    // all, in spite of the 20 units upwards.
    drag({500, 300}, {300, 320});
    advance(0.5);
    EXPECT_EQ(list->scrollPercent(), before);
    EXPECT_EQ(pages->currentPage(), 1);
}

TEST_F(Stage, TheMouseWheelScrollsTheListBelowIt) {
    const auto listOf = [](EDirection direction, Size size, Size item) {
        auto list = ListView::create();
        list->setDirection(direction);
        list->setSize(size);
        for (int i = 0; i < 9; ++i)
            list->push(buttonOf(item));
        return list;
    };
    // The result is a plain pointer. The scene holds the list from here on, since the temporary
    // reference ends with this line.
    auto* list = put(listOf(EDirection::VERTICAL, {400, 300}, {400, 200}));
    // The strip is 900 units wide in a view of 400, so it can scroll. As the first item it covers
    // the upper 200 units of the list.
    const auto strip = listOf(EDirection::HORIZONTAL, {400, 200}, {100, 200});
    list->insert(strip, 0);
    step();
    const auto turn = [](Vec2 where, Vec2 notches) {
        TouchDispatcher::instance().wheelTurned(where, notches);
        advance(0.5);
    };

    // If the wheel is turned twice in a row, the list scrolls by the sum. No button is pressed.
    TouchDispatcher::instance().wheelTurned({500, 300}, {0, -1});
    turn({500, 300}, {0, -1});
    // At its start, the content's position is the height of the view minus that of the content:
    // 300 - 2000 = -1700. Two notches move it up by 240, so one is worth 120 units, and the second
    // adds to the scroll that is still running.
    EXPECT_NEAR(list->innerPosition().y - (300 - list->innerSize().height), 240, 1);
    // Nine notches back would be 1080 units, far more than the 240 available. The list stops at
    // its start.
    turn({500, 300}, {0, 9});
    EXPECT_EQ(list->scrollPercent(), 0);

    // If the mouse is on a horizontal strip inside the list, the wheel scrolls the list. The strip scrolls only if the
    // wheel turns sideways or the list can't scroll.
    turn({500, 350}, {0, -1});
    EXPECT_EQ(strip->scrollPercent(), 0);
    EXPECT_GT(list->scrollPercent(), 0);
    turn({500, 350}, {0, 9});
    turn({500, 350}, {1, 0});
    EXPECT_GT(strip->scrollPercent(), 0);
    EXPECT_EQ(list->scrollPercent(), 0);

    // A popup above the list blocks the wheel as it blocks a finger.
    turn({50, 300}, {0, -1});
    // The mouse was at x = 50, to the left of the list, which starts at 300.
    EXPECT_EQ(list->scrollPercent(), 0);
    const auto popup = Layer::create();
    popup->setTouchMode(ETouchMode::SINGLE);
    scene->addChild(popup);
    turn({500, 200}, {0, -1});
    EXPECT_EQ(list->scrollPercent(), 0);
}

TEST_F(Stage, SettingAValueInCodeSendsNoEvent) {
    std::vector<int> events;
    const auto listen = [&](Widget* widget) { widget->onEvent([&](Widget*, int event) { events.push_back(event); }); };
    auto box = CheckBox::create();
    box->setSize({40, 40});
    listen(put(box));
    box->setSelected(true);
    EXPECT_TRUE(events.empty());
    tap(box);
    tap(box);
    // The box was selected in code, so the first tap deselects it, reported as 1, and the second
    // selects it again, reported as 0.
    EXPECT_EQ(events, (std::vector{1, 0}));

    events.clear();
    auto slider = Slider::create();
    slider->setSize({200, 20});
    listen(put(slider, {500, 100}));
    slider->setPercent(30);
    EXPECT_TRUE(events.empty());
    drag({400, 100}, {550, 100});
    // The slider covers x from 400 to 600, and 550 is at 150 of its 200 units.
    EXPECT_EQ(slider->percent(), 75);
    EXPECT_EQ(events.front(), Slider::CHANGED);
    EXPECT_EQ(events.back(), Slider::RELEASED);

    // The second half of a double tap may have touched it.
    press(0, {450, 100});
    // The press alone would mean 25%. Cancelling it brings back the value from before the touch.
    cancel(0);
    EXPECT_EQ(slider->percent(), 75);
}

TEST_F(Stage, ATextFieldLimitsItsLengthAndAsksItsDelegate) {
    struct Delegate : TextFieldDelegate {
        bool refuses = true;
        // True means that the keyboard must stay closed.
        bool onKeyboardUp(TextField*) override { return refuses; }
    } delegate;
    auto field = TextField::create("name");
    field->setSize({200, 40});
    // The limit counts characters, not bytes. The first text has three of them in seven bytes, so
    // just one letter of the second still fits.
    field->setMaxLength(4);
    field->setDelegate(&delegate);
    put(field);
    std::vector<int> events;
    field->onEvent([&](Widget*, int event) { events.push_back(event); });

    tap(field);
    EXPECT_FALSE(field->isKeyboardOpen());
    delegate.refuses = false;
    tap(field);
    EXPECT_TRUE(field->isKeyboardOpen());

    type("añ😀");
    type("xyz");
    EXPECT_EQ(field->string(), "añ😀x");
    // Erasing removes a whole character, even the emoji with its four bytes.
    field->eraseLast();
    field->eraseLast();
    EXPECT_EQ(field->string(), "añ");
    field->setString("by code");
    field->closeKeyboard();
    // The events are an opening, two insertions, two deletions and a closing. The refused tap and
    // the text set in code have sent none, and the text that was cut off has sent one.
    EXPECT_EQ(events, (std::vector{0, 2, 2, 3, 3, 1}));

    // Removing a field closes its keyboard.
    field->openKeyboard();
    field->removeFromParent();
    EXPECT_EQ(TextField::active(), nullptr);
    // Destroying a field that was never in a scene closes its keyboard, too.
    TextField::create()->openKeyboard();
    EXPECT_EQ(TextField::active(), nullptr);
}

TEST_F(Stage, ATableCreatesOnlyItsVisibleRows) {
    struct Source : TableSource {
        int made = 0;
        Size tableCellSizeForIndex(TableView*, int) override { return {200, 50}; }
        int numberOfCellsInTableView(TableView*) override { return 100; }
        RefPtr<TableCell> tableCellAtIndex(TableView* table, int) override {
            // Cells that have left the view are used again, and a new one is made if there is
            // none. This keeps the count below small.
            if (auto cell = table->dequeueCell())
                return cell;
            ++made;
            return TableCell::create();
        }
    } source;
    struct Delegate : TableDelegate {
        int touched = -1;
        void tableCellTouched(TableView*, TableCell* cell) override { touched = cell->index(); }
    } delegate;

    auto table = TableView::create(&source, {200, 200});
    table->setDelegate(&delegate);
    put(table);
    // Offset 0 shows the lower end of the content, where row 0 is. The table reaches from y = 200
    // to 400, so the row's lower edge is at 200.
    table->setContentOffset({0, 0});
    ASSERT_NE(table->cellAtIndex(0), nullptr);
    EXPECT_EQ(table->cellAtIndex(0)->toWorld({0, 0}).y, 200);
    tap(table->cellAtIndex(2));
    EXPECT_EQ(delegate.touched, 2);

    delegate.touched = -1;
    // Neither a drag across the table nor one along it counts as a touch of a cell.
    drag({500, 350}, {580, 350});
    drag({500, 350}, {500, 230});
    EXPECT_EQ(delegate.touched, -1);
    advance(2);
    // Pulling the content down by at least 120 units has moved row 0, which is 50 high, out of the
    // view. Rows outside of it have no cell.
    EXPECT_EQ(table->cellAtIndex(0), nullptr);
    // About four rows are visible at a time. Ten leaves room for rows that are partly visible and
    // for the scroll, but not for one cell per row.
    EXPECT_LE(source.made, 10);
}

TEST_F(Stage, ACloneCopiesLookAndChildrenButNoCallbacks) {
    auto panel = Widget::create();
    panel->setName("panel");
    panel->setSize({300, 200});
    auto text = Text::create("1,000", "", 30);
    text->setName("amount");
    text->setColor({255, 200, 0, 255});
    panel->addChild(text, 3);
    auto button = Button::create();
    button->setTitle("Buy");
    button->setSize({80, 30});
    button->setTag(7);
    // The clone must not take this callback over, and the original isn't tapped either.
    button->onClick([](Widget*) { FAIL(); });
    panel->addChild(button);

    Pixels pixel;
    pixel.width = pixel.height = 1;
    pixel.data.assign(4, 255);
    auto ring = FillSprite::create(Sprite::create(Texture::create(pixel)));
    ring->setPercent(40);
    // The position is a fraction of the parent's size, so it has to be calculated again when the
    // parent is resized.
    ring->setNormalizedPosition({0.5f, 0.5f});
    button->addChild(ring);

    const auto copy = panel->clone();
    EXPECT_EQ(copy->size(), panel->size());
    auto* amount = as<Text>(copy->child("amount"));
    // The cast gives null if the clone has no such child or one of another type. The test stops
    // here instead of using it.
    ASSERT_NE(amount, nullptr);
    EXPECT_EQ(amount->string(), "1,000");
    EXPECT_EQ(amount->size(), text->size());
    EXPECT_EQ(amount->color(), text->color());
    EXPECT_EQ(amount->z(), 3);
    auto* other = as<Button>(copy->childByTag(7));
    ASSERT_NE(other, nullptr);
    EXPECT_EQ(other->title(), "Buy");
    EXPECT_FALSE(other->hasClick());
    ASSERT_EQ(other->children().size(), 1);
    other->setSize({200, 100});
    // Half of 200 x 100. The cloned child follows the clone's new size, so the rule for its
    // position was copied and not just the result.
    EXPECT_EQ(other->children()[0]->position(), (Vec2{100, 50}));
    EXPECT_EQ(as<FillSprite>(other->children()[0].get())->percent(), 40);
}

TEST_F(Stage, AWidgetHasItsPicturesSizeUntilOneIsSet) {
    Pixels pixels;
    pixels.width = 30;
    pixels.height = 20;
    // Four bytes per pixel, all at their maximum. Only the dimensions matter here.
    pixels.data.assign(30 * 20 * 4, 255);
    ASSERT_TRUE(pixels.savePng("a.png"));
    const std::string path = files::writablePath() + "a.png";

    const auto view = ImageView::create(path);
    const auto button = Button::create(path);
    EXPECT_EQ(view->size(), (Size{30, 20}));
    EXPECT_EQ(button->size(), (Size{30, 20}));
    // A size that is set explicitly switches automatic sizing off, so loading a picture afterwards
    // keeps 90 x 90.
    view->setSize({90, 90});
    button->setSize({90, 90});
    // A picture that can't be loaded leaves the current one in place and is reported by the
    // result.
    EXPECT_FALSE(view->setImage("missing.png"));
    EXPECT_EQ(view->image(), path);
    view->setImage(path);
    button->setImage(path);
    EXPECT_EQ(view->size(), (Size{90, 90}));
    EXPECT_EQ(button->size(), (Size{90, 90}));
    // Switching automatic sizing on again restores the picture's size at once, without loading it
    // again.
    view->setAutoSize(true);
    button->setAutoSize(true);
    EXPECT_EQ(view->size(), (Size{30, 20}));
    EXPECT_EQ(button->size(), (Size{30, 20}));
}
