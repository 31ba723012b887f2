#pragma once

#include "engine/widgets/ScrollView.h"

namespace engine {

// Scroll view that shows one page at a time, each as large as the view.
class PageView : public ScrollView {
public:
    enum EEvent : int { TURNED = 0 };

    static RefPtr<PageView> create();
    bool init() override;

    void addPage(const RefPtr<Widget>& page);
    // Returns null if the index is out of range.
    Widget* page(int index) const;
    int pageCount() const;
    // The index of the current page. It changes only when the scroll to another page has ended.
    int currentPage() const { return current; }
    void setCurrentPage(int index);
    // Does nothing if the index is out of range.
    void scrollToPage(int index);
    float scrollSeconds() const { return seconds; }
    void setScrollSeconds(float scrollSeconds) { seconds = scrollSeconds; }
    // Whether a row of dots, one for each page, is shown. Its position is a fraction of the view's size.
    bool indicator() const { return dots; }
    void setIndicator(bool shown);
    void setIndicatorPosition(Vec2 share);

    using ScrollView::addChild;
    void addChild(const RefPtr<Node>& child, int z) override;
    void setDirection(EDirection direction) override;
    void setSize(Size size) override;
    void copyProperties(const Widget& from) override;
    void visit() override;

protected:
    RefPtr<Widget> createEmpty() const override;
    void onReleased(Vec2 speed) override;
    void onScrolled() override {}
    void onScrollEnded() override;

private:
    void layOut();
    Vec2 placeOf(int index) const;
    void drawDots();

    int current = 0;
    float seconds = 0.3f;
    Vec2 dotsPlace{0.5f, 0.05f};
    bool dots = false;
};

} // namespace engine
