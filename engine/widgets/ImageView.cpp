/*
 * Draws a sprite that the view owns without having it as a child. While `fitsImage` is set, the
 * picture determines the size of the widget. setSize() clears the flag, and later pictures are
 * then stretched to the widget's size.
 */
#include "engine/widgets/ImageView.h"

#include "engine/drawing/Renderer.h"
#include "engine/widgets/EmptyWidget.h"

namespace engine {

ImageView::ImageView() : picture(SliceSprite::createForWidget()) {}

RefPtr<ImageView> ImageView::create(const std::string& image) {
    auto view = makeAndInit<ImageView>();
    if (!image.empty())
        view->setImage(image);
    return view;
}

bool ImageView::init() {
    return Widget::init();
}

bool ImageView::setImage(const std::string& file) {
    if (file.empty())
        return false;
    const bool found = picture->setImageOrBox(file);
    // Returns before `path` changes, so path and picture still match. Without an earlier picture
    // the path is stored, although the result is false.
    if (!found && picture->texture())
        return false;
    path = file;
    if (fitsImage)
        Widget::setSize(picture->size());
    else
        picture->setSize(size());
    return found;
}

void ImageView::setSlice(const Rect& slice) {
    middle = slice;
    picture->setSlice(slice);
}

void ImageView::setGrey(bool grey) {
    isGrey = grey;
}

Program* ImageView::program() const {
    return picture->program();
}
void ImageView::setProgram(const RefPtr<Program>& program) {
    picture->setProgram(program);
}

Size ImageView::textureSize() const {
    return picture->texture() ? picture->texture()->size() : Size{};
}

void ImageView::setAutoSize(bool autoSize) {
    fitsImage = autoSize;
    if (!autoSize || path.empty())
        return;
    // An earlier setSize() may have stretched the sprite, so it first gets its natural size back.
    picture->setSize(picture->naturalSize());
    Widget::setSize(picture->size());
}

void ImageView::setSize(Size size) {
    fitsImage = false;
    picture->setSize(size);
    Widget::setSize(size);
}

void ImageView::draw() {
    // The grey program is set for this one draw, so program() still returns null afterwards. A
    // program that was set explicitly takes precedence over grey.
    if (isGrey && !picture->program()) {
        picture->setProgram(RefPtr<Program>(Program::grey()));
        Renderer::instance().drawPart(picture);
        picture->setProgram(nullptr);
        return;
    }
    Renderer::instance().drawPart(picture);
}

RefPtr<Widget> ImageView::createEmpty() const {
    return emptyWidget<ImageView>("ImageView");
}

void ImageView::copyProperties(const Widget& from) {
    if (const auto* other = as<const ImageView>(&from)) {
        setSlice(other->slice());
        // A view without a path can still have a texture, set through sprite(). The copy then
        // shares that texture.
        if (!other->image().empty())
            setImage(other->image());
        else
            picture->setTexture(RefPtr<Texture>(other->picture->texture()));
        setGrey(other->grey());
        setProgram(RefPtr<Program>(other->program()));
        Widget::copyProperties(from);
        // Comes last, since setImage() reads the flag and a call of setSize() in the base class
        // would clear it.
        fitsImage = other->fitsImage;
        return;
    }
    Widget::copyProperties(from);
}

} // namespace engine
