#pragma once

#include "app_core/ui_core/Popup.h"
#include "engine/widgets/TableView.h"

namespace engine {
class Sprite;
}

// A built-in picture in the list of SelectProfilePicPopup.
class ProfilePicCell : public engine::TableCell {
public:
    static engine::RefPtr<ProfilePicCell> create(engine::Size size, int number);

    void setProfilePicId(int number);
    int getProfilePicId() const { return picId; }
    void setTickVisible(bool visible);
    void tableCellHighlight() override;
    void tableCellUnhighlight() override;

private:
    void scalePicture(float factor);

    int picId = 0;
    engine::Sprite* picture = nullptr;
    engine::Sprite* tick = nullptr;
    engine::Node* boundary = nullptr;
};

// A simple form in which players choose a built-in picture. Each tap saves the choice immediately. Nothing opens it;
// the game uses ProfilePicSelectionPopup.
class SelectProfilePicPopup : public Popup, public engine::TableSource, public engine::TableDelegate {
public:
    static engine::RefPtr<SelectProfilePicPopup> create();
    bool init() override;

    engine::Size tableCellSizeForIndex(engine::TableView* table, int index) override;
    engine::RefPtr<engine::TableCell> tableCellAtIndex(engine::TableView* table, int index) override;
    int numberOfCellsInTableView(engine::TableView* table) override;
    void tableCellTouched(engine::TableView* table, engine::TableCell* cell) override;
    void tableCellHighlight(engine::TableView*, engine::TableCell* cell) override { cell->tableCellHighlight(); }
    void tableCellUnhighlight(engine::TableView*, engine::TableCell* cell) override { cell->tableCellUnhighlight(); }

private:
    int selectedIndex = -1;
};
