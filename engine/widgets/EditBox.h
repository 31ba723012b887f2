/*
 * Declares a text field that draws a picture behind its text and reports to an optional delegate
 * when editing begins or ends, the text changes or return is pressed.
 */
#pragma once

#include "engine/drawing/SliceSprite.h"
#include "engine/widgets/TextField.h"

namespace engine {

class EditBox;

// The methods have empty bodies, so a delegate overrides only those it needs.
class EditBoxDelegate {
public:
    virtual ~EditBoxDelegate() = default;
    virtual void editBoxEditingDidBegin(EditBox*) {}
    virtual void editBoxEditingDidEnd(EditBox*) {}
    virtual void editBoxTextChanged(EditBox*, const std::string&) {}
    virtual void editBoxReturn(EditBox*) {}
};

// Text field with a background picture. It notifies its delegate of each change.
class EditBox : public TextField {
public:
    static RefPtr<EditBox> create(Size size, const std::string& image = "");

    // Sets the background picture.
    void setImage(const std::string& path);
    // The box doesn't own the delegate. Pass null before the delegate is destroyed.
    void setDelegate(EditBoxDelegate* delegate) { told = delegate; }

    void insert(std::string_view typed) override;
    void eraseLast() override;
    void returnPressed() override;
    void copyProperties(const Widget& from) override;

protected:
    RefPtr<Widget> createEmpty() const override;
    void onEditing(bool begins) override;
    void draw() override;

private:
    RefPtr<SliceSprite> background;
    // copyProperties() doesn't copy this, so a copy needs its own call of setDelegate().
    EditBoxDelegate* told = nullptr;
};

} // namespace engine
