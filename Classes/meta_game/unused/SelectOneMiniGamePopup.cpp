/*
 * Runs a pick-one-tile screen on top of the two-button popup. Extraction collects the tiles and
 * their buttons in two lists that share their indexes, then starts the intro animations. Taps on
 * tiles count only when all intros have finished. The first such tap fixes the choice and starts
 * the reveals, whose callbacks update the count that controls the middle button. The prizes take
 * no part in this flow, so the caller has to set them.
 */
#include "Classes/meta_game/unused/SelectOneMiniGamePopup.h"

#include "app_core/text/Utils.h"
#include "app_core/ui_core/PopupManager.h"
#include "app_core/ui_core/ZvUI.h"
#include "engine/widgets/Button.h"

namespace {

constexpr int mostTiles = 20;

} // namespace

std::shared_ptr<GenericPrize> SelectOneMiniGamePopupSpecs::getPrizeAtIndex(int index) const {
    // The range is checked before the cast, which would turn -1 into a huge index. With 3 prizes,
    // 0 to 2 return an entry, while -1 and 3 return null.
    return index >= 0 && index < std::ssize(prizes) ? prizes[static_cast<size_t>(index)] : nullptr;
}

engine::RefPtr<SelectOneMiniGamePopup> SelectOneMiniGamePopup::show(const std::string& sceneFile) {
    auto popup = create(sceneFile);
    if (popup && PopupManager::getInstance())
        PopupManager::getInstance()->addPopup(popup);
    return popup;
}

engine::RefPtr<SelectOneMiniGamePopup> SelectOneMiniGamePopup::create(const std::string& sceneFile) {
    auto popup = engine::make<SelectOneMiniGamePopup>();
    if (!popup->initWithCSBAndText(sceneFile, "", "", "", ""))
        return nullptr;
    popup->closeOnBack = false;
    popup->setCloseOnButtonClick(false);
    return popup;
}

std::string SelectOneMiniGamePopup::getCardTileCSBPath() const {
    return Utils::getDirectoryPathFromFilePath(csbPath) + "/tile_selectone_minigame.csb";
}

void SelectOneMiniGamePopup::extractElementsFromCSB() {
    GenericTwoButtonPopupV2::extractElementsFromCSB();
    for (int i = 0; i < mostTiles; ++i) {
        engine::Node* tile = ZvUI::findOptional(bgNode, "FileNode_card" + std::to_string(i));
        auto* button = ZvUI::findOptional<engine::Button>(tile, "tile_button");
        // A gap in the numbering leaves no hole in the lists. If card0 and card2 have buttons but
        // card1 has none, card2 gets index 1, so an index is not always the number in the node's
        // name.
        if (!button)
            continue;
        ZvUI::attachTesselButton(
            button, [this](engine::Widget* sender, engine::ETouchPhase phase) { clickBase(sender, phase); });
        tileNodes.push_back(tile);
        tileButtons.push_back(button);
    }
    for (engine::Node* tile : tileNodes) {
        const auto ready = [this] { ++introCount; };
        // A tile whose intro can't start is counted at once. Otherwise introCount would never
        // reach the number of tiles, and click() would ignore them for good.
        if (!ZvUI::runRepeatOrNonRepeatAnim(tile, getCardTileCSBPath(), true, false, "intro", "", ready))
            ready();
    }
}

void SelectOneMiniGamePopup::refreshUIAndTranslations() {
    GenericTwoButtonPopupV2::refreshUIAndTranslations();
    // Show the button once the last tile is revealed.
    if (centerButton)
        centerButton->setVisible(selectedTileIndex != -1 && revealCount + 1 >= std::ssize(tileButtons));
}

void SelectOneMiniGamePopup::click(engine::Widget* sender, engine::ETouchPhase phase) {
    GenericTwoButtonPopupV2::click(sender, phase);
    if (phase != engine::ETouchPhase::ENDED || selectedTileIndex != -1)
        return;
    if (sender && sender == centerButton)
        close(false);
    const auto found = std::ranges::find(tileButtons, sender);
    if (found == tileButtons.end() || introCount != std::ssize(tileNodes))
        return;
    // Set before the reveals start, so that further taps are already turned away by the check
    // above.
    selectedTileIndex = static_cast<int32_t>(found - tileButtons.begin());
    onTileIndexClicked(static_cast<size_t>(selectedTileIndex));
}

void SelectOneMiniGamePopup::onTileIndexClicked(size_t index) {
    if (index >= tileNodes.size())
        return;
    const std::string file = getCardTileCSBPath();
    ZvUI::runRepeatOrNonRepeatAnim(tileNodes[index], file, true, false, "reveal_crncy_nodelay", "");
    ++revealCount;
    const auto revealed = [this] { onTileRevealed(); };
    // The other tiles use the delayed animation, so they follow the chosen one. If one can't
    // start, its callback is called directly to keep the count going.
    for (size_t i = 0; i < tileNodes.size(); ++i)
        if (i != index &&
            !ZvUI::runRepeatOrNonRepeatAnim(tileNodes[i], file, true, false, "reveal_crncy_delay", "", revealed))
            revealed();
}

void SelectOneMiniGamePopup::onTileRevealed() {
    if (++revealCount + 1 >= std::ssize(tileButtons) && centerButton)
        centerButton->setVisible(true);
}
