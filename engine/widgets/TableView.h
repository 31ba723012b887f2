#pragma once

#include "engine/widgets/ScrollView.h"

namespace engine {

class TableView;

class TableCell : public Node {
public:
    static RefPtr<TableCell> create();
    int index() const { return row; }

    virtual void tableCellHighlight() {}
    virtual void tableCellUnhighlight() {}

private:
    friend class TableView;
    int row = -1;
};

class TableSource {
public:
    virtual ~TableSource() = default;
    virtual Size tableCellSizeForIndex(TableView* table, int index) = 0;
    // Returns the cell for a row, or null to leave the row empty.
    virtual RefPtr<TableCell> tableCellAtIndex(TableView* table, int index) = 0;
    virtual int numberOfCellsInTableView(TableView* table) = 0;
};

class TableDelegate {
public:
    virtual ~TableDelegate() = default;
    virtual void tableCellTouched(TableView*, TableCell*) {}
    virtual void tableCellHighlight(TableView*, TableCell*) {}
    virtual void tableCellUnhighlight(TableView*, TableCell*) {}
    virtual void scrollViewDidScroll(ScrollView*) {}
    virtual void scrollViewDidZoom(ScrollView*) {}
};

// List for many rows. It creates cells only for the visible ones and reuses them. Row 0 is at the bottom.
class TableView : public ScrollView {
public:
    static RefPtr<TableView> create(TableSource* source, Size size);

    TableSource* source() const { return rows; }
    void setSource(TableSource* source);
    TableDelegate* delegate() const { return told; }
    void setDelegate(TableDelegate* delegate) { told = delegate; }

    // Gets the number of rows, their sizes and the visible cells from the source again.
    void reload();
    // Returns a cell that is no longer visible, for reuse, or null if there is none.
    RefPtr<TableCell> dequeueCell();
    TableCell* cellAtIndex(int index) const;
    Vec2 contentOffset() const;
    void setContentOffset(Vec2 offset);

    void setSize(Size size) override;

protected:
    void onFinger(ETouchPhase phase, Vec2 worldPoint) override;
    void onTapped() override;
    void onScrolled() override;

private:
    void showRows();
    void unhighlight();
    TableCell* cellAt(Vec2 worldPoint) const;
    bool sideways() const { return direction() == EDirection::HORIZONTAL; }

    TableSource* rows = nullptr;
    TableDelegate* told = nullptr;
    std::vector<RefPtr<TableCell>> shown;
    std::vector<RefPtr<TableCell>> spare;
    // Start of each row, and the end of the last one.
    std::vector<float> starts;
    RefPtr<TableCell> highlightedCell;
};

} // namespace engine
