/*
 * Lays out a list from the row sizes of a source and keeps cells for the rows that overlap the
 * view. reload() turns the sizes into the running sums in starts, and showRows() compares these
 * with the scroll position, moving cells between shown and spare. While showRows() asks for a row,
 * the source can take a spare cell with dequeueCell(). Touches arrive through the hooks of Widget
 * and go first to the cell, then to the delegate.
 */
#include "engine/widgets/TableView.h"

namespace engine {

RefPtr<TableCell> TableCell::create() {
    return makeAndInit<TableCell>();
}

RefPtr<TableView> TableView::create(TableSource* source, Size size) {
    auto table = makeAndInit<TableView>();
    // The size comes first, since setSource() calls reload(), which needs it to find the visible
    // rows.
    table->setSize(size);
    table->setSource(source);
    return table;
}

void TableView::setSource(TableSource* source) {
    rows = source;
    reload();
}

void TableView::reload() {
    unhighlight();
    // Empty shown before starts changes. showRows() looks up the index of each shown cell in
    // starts, which would be out of range if there are fewer rows now.
    for (const RefPtr<TableCell>& cell : shown)
        removeChild(cell);
    spare.insert(spare.end(), shown.begin(), shown.end());
    shown.clear();

    // Row sizes 40, 60 and 50 give 0, 40, 100, 150, so there is one entry more than rows.
    starts.assign(1, 0);
    const int count = rows ? rows->numberOfCellsInTableView(this) : 0;
    for (int i = 0; i < count; ++i) {
        const Size cell = rows->tableCellSizeForIndex(this, i);
        starts.push_back(starts.back() + (sideways() ? cell.width : cell.height));
    }
    setInnerSize(sideways() ? Size{starts.back(), size().height} : Size{size().width, starts.back()});
    showRows();
}

// Removes the cells that have left the view, for reuse, and adds those of rows that have become visible.
void TableView::showRows() {
    const float from = sideways() ? -contentOffset().x : -contentOffset().y;
    const float to = from + (sideways() ? size().width : size().height);
    const auto shows = [&](int row) {
        const auto at = static_cast<size_t>(row);
        // With starts 0, 40, 100, 150, a view of height 60 at offset -50 covers 50 to 110, which
        // shows rows 1 and 2. A row that merely touches an edge doesn't count.
        return starts[at] < to && starts[at + 1] > from;
    };
    std::erase_if(shown, [&](const RefPtr<TableCell>& cell) {
        if (shows(cell->index()))
            return false;
        removeChild(cell);
        spare.push_back(cell);
        return true;
    });

    const int count = static_cast<int>(starts.size()) - 1;
    for (int row = 0; rows && row < count; ++row) {
        if (!shows(row) || cellAtIndex(row))
            continue;
        // A row for which the source returns null is asked for again on the next call, as long as
        // it is in view.
        const RefPtr<TableCell> cell = rows->tableCellAtIndex(this, row);
        if (!cell)
            continue;
        const float start = starts[static_cast<size_t>(row)];
        cell->row = row;
        cell->setSize(rows->tableCellSizeForIndex(this, row));
        cell->setAnchor({0, 0});
        cell->setPosition(sideways() ? Vec2{start, 0} : Vec2{0, start});
        shown.push_back(cell);
        addChild(cell);
    }
}

RefPtr<TableCell> TableView::dequeueCell() {
    if (spare.empty())
        return nullptr;
    // The cell still has its old index, size and content. showRows() sets the index, size and
    // position, but the content is up to the source.
    RefPtr<TableCell> cell = spare.back();
    spare.pop_back();
    return cell;
}

TableCell* TableView::cellAtIndex(int index) const {
    for (const RefPtr<TableCell>& cell : shown)
        if (cell->index() == index)
            return cell;
    return nullptr;
}

Vec2 TableView::contentOffset() const {
    return innerPosition();
}

void TableView::setContentOffset(Vec2 offset) {
    setInnerPosition(offset);
    showRows();
}

void TableView::setSize(Size size) {
    ScrollView::setSize(size);
    if (!starts.empty())
        showRows();
}

void TableView::onScrolled() {
    showRows();
    unhighlight();
    if (told)
        told->scrollViewDidScroll(this);
    ScrollView::onScrolled();
}

TableCell* TableView::cellAt(Vec2 worldPoint) const {
    for (const RefPtr<TableCell>& cell : shown)
        if (Rect{0, 0, cell->size().width, cell->size().height}.contains(cell->toLocal(worldPoint)))
            return cell;
    return nullptr;
}

void TableView::onFinger(ETouchPhase phase, Vec2 worldPoint) {
    // Moving the finger keeps the highlight. The other phases clear it, and BEGAN then sets a new
    // one.
    if (phase == ETouchPhase::MOVED)
        return;
    unhighlight();
    if (phase != ETouchPhase::BEGAN)
        return;
    highlightedCell = cellAt(worldPoint);
    if (!highlightedCell)
        return;
    highlightedCell->tableCellHighlight();
    if (told)
        told->tableCellHighlight(this, highlightedCell);
}

void TableView::unhighlight() {
    // Empty the member before the calls below, so that a nested unhighlight() finds nothing to do.
    // The local reference keeps the cell alive meanwhile.
    const RefPtr<TableCell> cell = std::move(highlightedCell);
    if (!cell)
        return;
    cell->tableCellUnhighlight();
    if (told)
        told->tableCellUnhighlight(this, cell);
}

void TableView::onTapped() {
    // Widget::fingerUp() has stored the end position and sent ENDED to onFinger() by now, so the
    // highlight is gone before the delegate hears of the tap.
    const RefPtr<TableCell> cell = cellAt(touchEndPosition());
    if (cell && told && !fingerScrolled())
        told->tableCellTouched(this, cell);
}

} // namespace engine
