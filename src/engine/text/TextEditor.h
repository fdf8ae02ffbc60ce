#pragma once

#include <cstddef>
#include <cstdint>
#include <string>
#include <string_view>

enum class InputContent : int32_t
{
    Any,
    Integer,
    Decimal,
    LettersAndDigits, // of the Latin script
    Password          // any, and hidden
};

/// A text that is being typed, with its caret and selection. Places are in bytes and stand between characters.
class TextEditor
{
public:
    InputContent content = InputContent::Any;
    int32_t characterLimit = 0; // 0: none
    bool multiline = false;

    const std::string& Text() const { return text; }
    /// Cuts off what is too long; the caret goes to the end.
    void SetText(std::string_view next);

    size_t Caret() const { return caret; }
    size_t SelectionStart() const { return caret < anchor ? caret : anchor; }
    size_t SelectionEnd() const { return caret < anchor ? anchor : caret; }
    std::string Selected() const { return text.substr(SelectionStart(), SelectionEnd() - SelectionStart()); }
    /// `select`: what lies between is selected then.
    void MoveTo(size_t place, bool select);
    void SelectAll();
    size_t Before(size_t place) const;
    size_t After(size_t place) const;

    /// Types over the selection; leaves out characters that don't belong there or have no room.
    void Type(std::string_view typed);
    /// Deletes the selection or, without one, the character on that side.
    void Erase(bool forwards);

private:
    bool Accepts(char32_t character) const;

    std::string text;
    size_t caret = 0, anchor = 0;
};
