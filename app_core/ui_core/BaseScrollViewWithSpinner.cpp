#include "app_core/ui_core/BaseScrollViewWithSpinner.h"

#include "app_core/text/LocalizationManager.h"
#include "app_core/ui_core/HeldTiles.h"
#include "app_core/ui_core/ZvUI.h"
#include "engine/actions/Actions.h"
#include "engine/drawing/Particles.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"

namespace {

// Allows for rounding errors, which would start a new row one tile too early.
constexpr float wrapTolerance = 0.5f;

} // namespace

BaseScrollViewWithSpinner::BaseScrollViewWithSpinner() = default;
BaseScrollViewWithSpinner::~BaseScrollViewWithSpinner() = default;

bool BaseScrollViewWithSpinner::init(const engine::RefPtr<engine::ScrollView>& scrollView) {
    if (!engine::Widget::init() || !scrollView)
        return false;
    innerScrollView = scrollView;
    sampleTile = ZvUI::find<engine::Widget>(scrollView, "sample_tile", false);
    if (!sampleTile)
        return false;
    sampleTile->removeFromParent();

    setSize(scrollView->size());
    setAnchor({0, 0});
    setPosition(scrollView->position());
    scrollView->setAnchor({0, 0});
    scrollView->setPosition(0, 0);
    addChild(scrollView);

    if (const engine::Node* particles = ZvUI::findOptional(sampleTile, "particle_parent"))
        if (const auto* particle = dynamic_cast<engine::Particles*>(particles->child("tile_particle")))
            tileParticleFile = particle->file();

    // Move the spinner and its text out of the scroll view, so that they don't scroll with the content.
    spinner = scrollView->child("spinner");
    spinnerText = dynamic_cast<engine::Text*>(scrollView->child("spinner_text"));
    if (spinner && spinnerText) {
        for (const engine::RefPtr<engine::Node>& sign : {spinner, engine::RefPtr<engine::Node>(spinnerText)}) {
            sign->removeFromParent();
            addChild(sign);
        }
        spinner->run(engine::forever(engine::rotateBy(1, 360)));
    }
    return true;
}

void BaseScrollViewWithSpinner::repopulateTiles() {
    if (mustWaitForFinger(this, innerScrollView, [this] { repopulateTiles(); }))
        return;
    removeAllTiles();
    const engine::Vec2 tile{tileWidth(), tileHeight()};
    const engine::Vec2 margin{getHorizontalMargin(), getVerticalMargin()};
    const engine::Vec2 step = tile + margin;
    const auto rows = static_cast<float>(getNumberOfRows());
    const auto columns = static_cast<float>(getNumberOfColumns());
    const bool vertical = innerScrollView->direction() == engine::EDirection::VERTICAL;
    const bool horizontal = innerScrollView->direction() == engine::EDirection::HORIZONTAL;

    engine::Size inner = innerScrollView->size();
    if (vertical)
        inner.height = std::max(inner.height, rows * step.y + getStartYPadding() + getEndYPadding());
    else
        inner.width = std::max(inner.width, columns * step.x + getStartXPadding() + getEndXPadding());
    if (std::exchange(filledBefore, true))
        innerScrollView->resizeInner(inner);
    else
        innerScrollView->setInnerSize(inner);
    if (!vertical && !horizontal)
        return;

    float x = step.x / 2;
    for (int i = 0; i < numberOfTiles(); ++i) {
        const auto next = createNewTile(i);
        if (!next)
            continue;
        ZvUI::initComExtensionRecursive(next);
        addParticleToTile(next);
        innerScrollView->addChild(next);
        // Ask for the number of columns or rows each time, since it may change while tiles are added.
        if (vertical) {
            const int row = i / std::max(getNumberOfColumns(), 1);
            next->setPosition(x, inner.height - step.y / 2 - getEndYPadding() - static_cast<float>(row) * step.y);
            x += step.x;
            if (x > inner.width - step.x / 2 + wrapTolerance)
                x = step.x / 2;
        } else {
            const int perColumn = std::max(getNumberOfRows(), 1);
            const int column = i / perColumn;
            next->setPosition(step.x * (static_cast<float>(column) + 0.5f) + getStartXPadding(),
                              getStartYPadding() + step.y * (rows - static_cast<float>(i % perColumn) - 0.5f));
        }
    }
}

void BaseScrollViewWithSpinner::removeAllTiles() {
    for (const auto& child : std::vector(innerScrollView->children()))
        if (isTile(child))
            innerScrollView->removeChild(child);
}

void BaseScrollViewWithSpinner::addParticleToTile(engine::Widget* tile) {
    engine::Node* at = tileParticleFile.empty() ? nullptr : ZvUI::findOptional(tile, "particle_parent");
    const auto particles = at ? engine::Particles::create(tileParticleFile) : nullptr;
    if (!particles)
        return;
    particles->setName("tile_particle");
    at->addChild(particles);
}

float BaseScrollViewWithSpinner::tileWidth() {
    return sampleTile->size().width;
}

float BaseScrollViewWithSpinner::tileHeight() {
    return sampleTile->size().height;
}

int BaseScrollViewWithSpinner::getNumberOfRows() {
    const int columns = std::max(getNumberOfColumns(), 1);
    return (numberOfTiles() + columns - 1) / columns;
}

float BaseScrollViewWithSpinner::getHorizontalMargin() {
    const auto columns = static_cast<float>(std::max(getNumberOfColumns(), 1));
    return (innerScrollView->size().width - columns * tileWidth()) / columns;
}

void BaseScrollViewWithSpinner::showSpinner() {
    showStatus(true, "Fetching data from server...");
}

void BaseScrollViewWithSpinner::showError() {
    showStatus(false, "Could not connect to the server.\n Please check your internet connection..");
}

void BaseScrollViewWithSpinner::showStatus(bool spinning, const std::string& text) {
    innerScrollView->setVisible(false);
    if (!spinner || !spinnerText)
        return;
    spinner->setVisible(spinning);
    spinnerText->setVisible(true);
    showPictureOfEmptyList(false);
    spinnerText->setString(translated(text));
}

void BaseScrollViewWithSpinner::hideSpinner() {
    innerScrollView->setVisible(true);
    if (!spinner || !spinnerText)
        return;
    spinner->setVisible(false);
    spinnerText->setVisible(false);
    showPictureOfEmptyList(true);
}

// Shows or hides the picture for an empty list. It is a child of spinnerText, if the scene file has one.
void BaseScrollViewWithSpinner::showPictureOfEmptyList(bool visible) {
    if (engine::Node* picture = spinnerText->child("picture"))
        picture->setVisible(visible);
}
