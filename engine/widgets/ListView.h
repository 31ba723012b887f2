#pragma once

#include "engine/widgets/ScrollView.h"

namespace engine {

// Scroll view that arranges its items in a column from the top or in a row from the left.
class ListView : public ScrollView {
public:
    static RefPtr<ListView> create();

    void push(const RefPtr<Widget>& item);
    void insert(const RefPtr<Widget>& item, int index);
    void remove(int index);
    // Returns null if the index is out of range.
    Widget* item(int index) const;
    int count() const;
    // Distance between the items.
    float margin() const { return gap; }
    void setMargin(float margin);
    // Arranges the items at once, instead of in the next frame.
    void layoutNow();

    using ScrollView::addChild;
    void addChild(const RefPtr<Node>& child, int z) override;
    void removeChild(Node* child, bool cleanup = true) override;
    void setDirection(EDirection direction) override;
    void setSize(Size size) override;
    void copyProperties(const Widget& from) override;
    void update(float dt) override;
    void visit() override;

protected:
    RefPtr<Widget> createEmpty() const override;
    void layOutContent() override;

private:
    float lengthOf(const Node& item) const;

    float gap = 0;
    // Length of each item at the last layout.
    std::vector<float> laidLengths;
    bool layoutDue = true;
};

} // namespace engine
