#pragma once

#include "engine/widgets/ScrollView.h"

namespace engine {

// A scroll view that puts its items one after the other: from the top, or from the left.
class ListView : public ScrollView {
public:
    static RefPtr<ListView> create();

    void push(const RefPtr<Widget>& item);
    void insert(const RefPtr<Widget>& item, int index);
    void remove(int index);
    // Null outside.
    Widget* item(int index) const;
    int count() const;
    // Between the items.
    float margin() const { return gap; }
    void setMargin(float margin);
    // The layout follows in the next frame; this does it at once.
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
    // Of each item when it was laid out.
    std::vector<float> laidLengths;
    bool layoutDue = true;
};

} // namespace engine
