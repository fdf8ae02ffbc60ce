#pragma once

#include "engine/controls/Pressable.h"
#include "engine/controls/ZCText.h"
#include "engine/input/Input.h"
#include "engine/Listeners.h"
#include "engine/text/TextEditor.h"

class InputMarks;

/// Takes text from the keyboard or an input method while it has the focus.
class ZCInputField final : public Pressable, public ClickHandler, public DragHandler, public SubmitHandler
{
public:
    Listeners<std::string> changed{this};
    Listeners<std::string> ended{this}; // it has lost the focus, or Enter was pressed

    const std::string& Text() const { return editor.Text(); }
    void SetText(std::string_view next);
    void SetContent(InputContent next) { editor.content = next; }
    bool HasFocus() const { return hasFocus; }

    template <class Self, class Visit>
    static void EachMember(Self& self, Visit&& visit)
    {
        visit("label", self.label);
        visit("placeholder", self.placeholder);
        visit("content", self.editor.content);
        visit("characterLimit", self.editor.characterLimit);
        visit("multiline", self.editor.multiline);
        Pressable::EachMember(self, visit);
    }

    void OnCreate() override;
    void OnDisable() override;
    void OnSelect() override;
    void OnDeselect() override;
    void OnUpdateSelected() override;
    void OnSubmit() override;
    void OnCancel() override;
    void OnPointerDown(PointerEvent& event) override;
    void OnPointerClick(PointerEvent&) override {} // else the click would go to a control above
    void OnBeginDrag(PointerEvent&) override {}
    void OnDrag(PointerEvent& event) override;
    void OnEndDrag(PointerEvent&) override {}

private:
    friend class InputMarks;

    /// Calls what changes the text; then shows and reports it.
    template <class Edit>
    void Change(Edit edit);
    void TakeKey(const Input::Typed& typed);
    ZCInputField& GoOn(bool isBack);
    void Show();
    void KeepCaretInView();

    // What is shown has the composition in it, and dots for a password.
    std::string ShownText() const;
    size_t ToShown(size_t place) const;
    size_t PlaceAt(Vector2 point) const;
    Rectangle CaretArea() const;

    Handle<ZCText> label; // its parent should have a Mask
    Handle<SceneObject> placeholder;
    TextEditor editor;
    std::string textBefore, composition;
    bool hasFocus = false;
    Vector2 shift; // how far the label has been moved to show the caret
    Handle<InputMarks> marks;
};
