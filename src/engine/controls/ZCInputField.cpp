/*
 * Edits text with keys, an input method and the pointer while the field has the focus, and paints
 * the caret and selection over the label. Input goes to the TextEditor, and Show then carries its
 * state into the label, the placeholder, the label's shift and the marks. Offsets come in two
 * kinds, those in the text and those in what is shown, which has dots for a password and the
 * composition at the caret; ToShown and PlaceAt translate between them. Edits that may alter the
 * text run through Change, which reports a difference to the listeners, while `ended` is sent when
 * the focus goes.
 */
#include "engine/controls/ZCInputField.h"

#include "engine/controls/Canvas.h"
#include "engine/drawing/Sprite.h"
#include "engine/input/PointerInput.h"
#include "engine/time/Time.h"

#include <algorithm>

COMPONENT(ZCInputField)

namespace
{
constexpr std::string_view dot = "•";
constexpr double blinkSeconds = 0.5;
constexpr float lineWidth = 2; // of the caret and under what an input method works at
} // namespace

/// The caret and the selection over the label's text.
class InputMarks final : public Graphic
{
public:
    Handle<ZCInputField> field;

    InputMarks() { takesPointer = false; }
    void OnUpdate() override
    {
        const double since = Time::RealSeconds() - renewed;
        // Even half seconds show the caret, odd ones hide it: 0.7 s after Renew gives 1, hidden,
        // and 1.2 s gives 2, shown.
        Change(caretShown, field && field->hasFocus && static_cast<int64_t>(since / blinkSeconds) % 2 == 0);
    }
    // Starts the blinking anew, so that the caret stays visible while somebody types or moves it.
    void Renew()
    {
        renewed = Time::RealSeconds();
        LookChanged();
    }

protected:
    void Draw(DrawList& list, const Matrix& toScreen) override
    {
        if (!field || !field->hasFocus) return;
        const auto fill = [&](const Rectangle& area, const Colour& colour)
        { DrawSprite(list, nullptr, area, toScreen, colour); };
        const ZCText& label = *field->label;
        const TextEditor& editor = field->editor;
        const size_t from = field->ToShown(editor.SelectionStart()), to = field->ToShown(editor.SelectionEnd());
        // ToShown puts the caret behind the composition, so taking off its length gives the place
        // where it begins.
        const size_t composed = field->ToShown(editor.Caret()) - field->composition.size();
        for (const TextLayout::Glyph& glyph : label.GetLayout().Glyphs())
        {
            const Rectangle box = label.GetLayout().Box(glyph);
            if (glyph.offset >= from && glyph.offset < to) fill(box, {0.35f, 0.55f, 0.85f, 0.45f});
            if (glyph.offset >= composed && glyph.offset < composed + field->composition.size())
                fill({box.x, box.y, box.width, lineWidth}, label.GetColour());
        }
        if (caretShown) fill(field->CaretArea(), label.GetColour());
    }

private:
    bool caretShown = true;
    double renewed = 0;
};

// ---- What is shown

void ZCInputField::OnCreate()
{
    if (!label) throw std::invalid_argument("an input field needs a label for its text");
    TextStyle style = label->Style();
    style.markup = false;
    style.wrap = editor.multiline;
    label->SetStyle(style);
    // A text that stands in the label beforehand becomes the field's first content, unless the
    // editor has one already.
    if (editor.Text().empty()) editor.SetText(label->Text());

    // Marks that are there already are used again, so a second one never lies over the same label.
    SceneObject* object = label->Object().Find("Marks");
    if (!object) object = &SceneObject::Create("Marks", &label->Object());
    object->SetRect({.anchorMin = {0, 0}, .anchorMax = {1, 1}, .offsetMin = {}, .offsetMax = {}});
    marks = &object->GetOrAdd<InputMarks>();
    marks->field = this;
    Show();
}

/// A blank at the end gives the caret a place behind the last character.
std::string ZCInputField::ShownText() const
{
    std::string shown;
    if (editor.content == InputContent::Password)
        for (size_t at = 0; at < Text().size(); at = editor.After(at)) shown += dot;
    else
        shown = Text();
    // ToShown has counted the composition already, so its length comes off again. With "abc", the
    // caret at 1 and "xy" being composed, 3 - 2 gives 1 and the label shows "axybc" and the blank.
    return shown.insert(ToShown(editor.Caret()) - composition.size(), composition) + " ";
}

// Turns an offset in the text into one in the label's text. Places from the caret on move behind
// the composition, the caret itself included. For a password each character before the place
// counts as one dot, whatever its own length in bytes.
size_t ZCInputField::ToShown(size_t place) const
{
    size_t shown = place;
    if (editor.content == InputContent::Password)
    {
        shown = 0;
        for (size_t at = 0; at < place; at = editor.After(at)) shown += dot.size();
    }
    return place >= editor.Caret() ? shown + composition.size() : shown;
}

void ZCInputField::Show()
{
    // The text comes first, because the caret's area below is read from the label's layout.
    label->SetText(ShownText());
    if (placeholder) placeholder->SetActive(Text().empty() && composition.empty());
    KeepCaretInView();
    marks->Renew();
}

Rectangle ZCInputField::CaretArea() const
{
    const TextLayout& set = label->GetLayout();
    const size_t caret = ToShown(editor.Caret());
    // The first glyph at or behind the caret gives the place; at the end of the text that is the
    // added blank. If there is no such glyph, the area is empty.
    for (const TextLayout::Glyph& glyph : set.Glyphs())
        if (glyph.offset >= caret)
        {
            const Rectangle box = set.Box(glyph);
            return {box.x, box.y, lineWidth, box.height};
        }
    return {};
}

void ZCInputField::KeepCaretInView()
{
    SceneObject& object = label->Object();
    const SceneObject* view = object.Parent();
    if (!view || !view->Rect()) return;
    const Rectangle caret = CaretArea(), area = view->Area();
    // The shift is worked out afresh from the resting place each time, and the label moves only by
    // the difference to the last one, so nothing adds up.
    const Vector2 place = object.Position().Flat() + caret.Min() - shift; // as if the label rested
    Vector2 next;
    if (!hasFocus || editor.multiline)
        next.x = 0;
    else
        next.x = std::min(0.0f, area.Max().x - lineWidth - place.x);
    if (hasFocus && editor.multiline) next.y = std::max(0.0f, area.Min().y - place.y);
    object.SetPosition(object.Position() + Vector3(next - shift));
    shift = next;
}

/// The place between characters that is nearest to a point of the label.
size_t ZCInputField::PlaceAt(Vector2 point) const
{
    const TextLayout& set = label->GetLayout();
    size_t shown = 0;
    for (const TextLayout::Line& line : set.Lines())
    {
        if (line.first == line.end) continue;
        // The middle of a glyph decides: one at 10 with an advance of 8 turns at 14, so a point at
        // 13 falls before it and one at 15 behind. The last glyph of a line is never passed, which
        // keeps the place in that line.
        size_t i = line.first;
        while (i + 1 < line.end && set.Glyphs()[i].position.x + set.Glyphs()[i].advance / 2 < point.x) ++i;
        shown = set.Glyphs()[i].offset;
        // The first line whose lower edge lies below the point is taken; a point under all of them
        // stays with the last.
        if (point.y > line.baseline - line.descent) break;
    }
    // There is no direct way back from a shown offset, so this walks through the text until
    // ToShown reaches it.
    size_t place = 0;
    while (place < Text().size() && ToShown(place) < shown) place = editor.After(place);
    return place;
}

// ---- Editing

template <class Edit>
void ZCInputField::Change(Edit edit)
{
    // The old text is kept to compare with, so an edit that only moves the caret is shown but not
    // reported. Show runs before the listeners, and they get a copy, since one of them may call
    // SetText and thereby come through here again.
    const std::string before = Text();
    edit();
    Show();
    if (Text() == before) return;
    // Noted before the listeners run: only a text that the edit emptied and a listener filled
    // again is selected whole below.
    const bool isEmptied = Text().empty();
    changed(std::string(Text()));
    if (!isEmptied || Text().empty() || !hasFocus) return;
    // Somebody has put a least number in, which the next one replaces: it would become 112 instead of 12.
    editor.SelectAll();
    Show();
}

void ZCInputField::SetText(std::string_view next)
{
    // This also ends the circle when a listener of `changed` writes the same text back.
    if (next == Text()) return;
    // OnCancel goes back to textBefore, and without this it would bring a text back that was
    // already sent.
    if (next.empty()) textBefore.clear(); // its text has been sent
    Change([&] { editor.SetText(next); });
}

void ZCInputField::OnUpdateSelected()
{
    if (!hasFocus) return;
    // After a Tab the remaining keys of the same frame, the composition and the entry area belong
    // to the field that GoOn returns, not to this one.
    ZCInputField* field = this;
    for (const Input::Typed& typed : std::vector(Input::Typing()))
        if (typed.key == Key::Tab && !typed.alt)
            field = &field->GoOn(typed.shift);
        else if (typed.key != Key::None)
            field->TakeKey(typed);
        else
            field->Change([&] { field->editor.Type(typed.text); });
    if (field->composition != Input::Composition())
    {
        field->composition = Input::Composition();
        field->Show();
    }
    // Tells where the caret is on the screen. The focus is checked again because a key's listeners
    // may have taken it away.
    if (field->hasFocus) Input::textEntry = Canvas::AreaOnScreen(field->label->Object(), field->CaretArea());
}

void ZCInputField::TakeKey(const Input::Typed& typed)
{
    if (typed.alt) return;
    const Key key = typed.key;
    const bool select = typed.shift;
    const auto letter = [&](char wanted) { return typed.control && key == static_cast<Key>(wanted); };
    const bool hides = editor.content == InputContent::Password;
    // Taken before the edit, as the places for Up and Down are measured from where the caret
    // stood.
    const Rectangle caret = CaretArea();
    Change(
        [&]
        {
            if (key == Key::Backspace || key == Key::Delete) editor.Erase(key == Key::Delete);
            if (key == Key::Left) editor.MoveTo(editor.Before(editor.Caret()), select);
            if (key == Key::Right) editor.MoveTo(editor.After(editor.Caret()), select);
            if (key == Key::Home) editor.MoveTo(0, select);
            if (key == Key::End) editor.MoveTo(Text().size(), select);
            // One and a half heights above the caret's lower edge is the middle of the line above,
            // half a height below it the middle of the next. With y 40 and height 20 these are 70
            // and 30.
            if (key == Key::Up) editor.MoveTo(PlaceAt({caret.x, caret.y + caret.height * 1.5f}), select);
            if (key == Key::Down) editor.MoveTo(PlaceAt({caret.x, caret.y - caret.height * 0.5f}), select);
            if (key == Key::Enter && editor.multiline) editor.Type("\n");
            if (letter('a')) editor.SelectAll();
            // A password can be neither copied nor cut. When cutting, the selection must reach the
            // clipboard before the line below replaces it with nothing.
            if ((letter('c') || letter('x')) && !hides) Input::clipboard.write(editor.Selected());
            if (letter('x') && !hides) editor.Type("");
            if (letter('v')) editor.Type(Input::clipboard.read());
        });
}

// ---- The focus

void ZCInputField::OnSelect()
{
    // Without hasFocus the other handlers leave the text alone, so a locked field can be selected
    // but not edited.
    if (!IsInteractable()) return;
    hasFocus = true;
    textBefore = Text();
    Show();
}

void ZCInputField::OnDeselect()
{
    if (!hasFocus) return;
    // Cleared before Show, which then moves the label back to its start, and before `ended`, whose
    // listeners find HasFocus() false. An unfinished composition is dropped, not taken into the
    // text.
    hasFocus = false;
    composition.clear();
    Input::textEntry = {};
    Show();
    ended(std::string(Text()));
}

/// To the window's next field, or back to the one before. What stands there gives way to what is typed.
ZCInputField& ZCInputField::GoOn(bool isBack)
{
    const SceneObject* window = &Object();
    while (window->Parent() && !window->Parent()->Get<Canvas>()) window = window->Parent();
    std::vector<ZCInputField*> fields = window->GetAll<ZCInputField>();
    std::erase_if(fields,
                  [](const ZCInputField* field) { return !field->Object().IsActive() || !field->IsInteractable(); });
    if (isBack) std::ranges::reverse(fields);
    // Behind the last field the first follows: with A, B and C, Tab on C leads to A. Going back is
    // the same search in the reversed list.
    const auto next = std::ranges::find(fields, this) + 1;
    ZCInputField& field = next == fields.end() ? *fields.front() : **next;
    PointerInput::SetFocus(&field.Object());
    // Selected after the focus has moved, so that the first key replaces the old text.
    field.editor.SelectAll();
    field.Show();
    return field;
}

void ZCInputField::OnDisable()
{
    if (PointerInput::Focus() == &Object()) PointerInput::SetFocus(nullptr);
    Pressable::OnDisable();
}

void ZCInputField::OnSubmit()
{
    if (!editor.multiline) PointerInput::SetFocus(nullptr);
}

void ZCInputField::OnCancel()
{
    // The old text is back before the focus goes, so `ended` reports that one and not the
    // abandoned text.
    SetText(textBefore);
    PointerInput::SetFocus(nullptr);
}

void ZCInputField::OnPointerDown(PointerEvent& event)
{
    Pressable::OnPointerDown(event);
    // Chosen whole by a click: a 5 typed beside a 1 is hardly meant as 51.
    const bool isNumber = editor.content == InputContent::Integer || editor.content == InputContent::Decimal;
    // Checked after the base class has handled the press. During a composition the caret must
    // stay, since the composed text is shown at it.
    if (!hasFocus || !composition.empty()) return;
    if (event.clickCount > 1 || isNumber)
        editor.SelectAll();
    else
        editor.MoveTo(PlaceAt(Canvas::ToLocal(label->Object(), event.position)), false);
    Show();
}

void ZCInputField::OnDrag(PointerEvent& event)
{
    if (!hasFocus || !composition.empty()) return;
    // With true the start of the selection stays where the press put it and only the caret's end
    // follows the pointer.
    editor.MoveTo(PlaceAt(Canvas::ToLocal(label->Object(), event.position)), true);
    Show();
}
