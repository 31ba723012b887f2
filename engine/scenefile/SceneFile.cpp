#include "engine/scenefile/SceneFile.h"

#include "engine/drawing/Particles.h"
#include "engine/drawing/Sprite.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/CheckBox.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/ListView.h"
#include "engine/widgets/LoadingBar.h"
#include "engine/widgets/PageView.h"
#include "engine/widgets/Slider.h"
#include "engine/widgets/Text.h"
#include "engine/widgets/TextField.h"

namespace engine {

namespace {

using Factories = std::map<std::string, std::function<RefPtr<Node>()>>;

Factories& factories() {
    static Factories all;
    return all;
}

} // namespace

void SceneFile::setFactory(const std::string& type, std::function<RefPtr<Node>()> fn) {
    factories()[type] = std::move(fn);
}

RefPtr<Node> SceneFile::createNode(const std::string& type) {
    if (const auto fn = factories()[type])
        return fn();
    static const Factories own{
        {"Node", [] { return Node::create(); }},
        {"Sprite", [] { return Sprite::create(); }},
        {"Particles", [] { return Particles::create(); }},
        {"Widget", [] { return Widget::create(); }},
        {"Button", [] { return Button::create(); }},
        {"Text", [] { return Text::create(); }},
        {"ImageView", [] { return ImageView::create(); }},
        {"CheckBox", [] { return CheckBox::create(); }},
        {"Slider", [] { return Slider::create(); }},
        {"LoadingBar", [] { return LoadingBar::create(); }},
        {"ScrollView", [] { return ScrollView::create(); }},
        {"ListView", [] { return ListView::create(); }},
        {"PageView", [] { return PageView::create(); }},
        {"TextField", [] { return TextField::create(); }},
    };
    const auto found = own.find(type);
    return found == own.end() ? nullptr : found->second();
}

} // namespace engine
