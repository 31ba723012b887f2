#pragma once

#include "engine/widgets/ScrollView.h"

namespace engine {

// Pages as large as the view, one at a time.
class PageView : public ScrollView {
public:
    enum EEvent : int { TURNED = 0 };

    static RefPtr<PageView> create();

    void addPage(const RefPtr<Widget>& page);
    void removePage(int index);
    // Null outside.
    Widget* page(int index) const;
    int pageCount() const;
    // Stays the old one until the scroll ends.
    int currentPage() const { return current; }
    void setCurrentPage(int index);
    // Outside: nothing.
    void scrollToPage(int index);
    float scrollSeconds() const { return seconds; }
    void setScrollSeconds(float scrollSeconds) { seconds = scrollSeconds; }
    // A row of dots, one for each page.
    bool indicator() const { return dots; }
    void setIndicator(bool shown);
    void setIndicatorPosition(Vec2 share);

    void copyProperties(const Widget& from) override;
    void update(float dt) override;
    void visit() override;

protected:
    RefPtr<Widget> createEmpty() const override;

private:
    int current = 0;
    int goal = 0;
    float seconds = 0.3f;
    Vec2 dotsPlace{0.5f, 0.05f};
    bool dots = false;
};

} // namespace engine
