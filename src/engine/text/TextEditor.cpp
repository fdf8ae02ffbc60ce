/*
 * Edits a UTF-8 text through a caret and an anchor, the two ends of the selection; when they are
 * equal, nothing is selected. Places are byte offsets, so moves and deletions step through
 * NextCharacter to stay between characters. Typing first erases the selection, then filters and
 * inserts character by character.
 */
#include "engine/text/TextEditor.h"

#include "engine/text/Utf8.h"

#include <algorithm>

namespace
{
int32_t Count(std::string_view text)
{
    int32_t count = 0;
    for (size_t at = 0; at < text.size(); ++count) NextCharacter(text, at);
    return count;
}
} // namespace

void TextEditor::SetText(std::string_view next)
{
    size_t end = 0;
    for (int32_t i = 0; end < next.size() && (characterLimit <= 0 || i < characterLimit); ++i) NextCharacter(next, end);
    text = next.substr(0, end);
    caret = anchor = text.size();
}

void TextEditor::MoveTo(size_t place, bool select)
{
    caret = std::min(place, text.size());
    if (!select) anchor = caret;
}

void TextEditor::SelectAll()
{
    anchor = 0;
    caret = text.size();
}

size_t TextEditor::Before(size_t place) const
{
    size_t start = 0;
    // UTF-8 is read forwards, so this walks from the beginning, with `start` one character behind
    // `at`. At place 0 it stays 0.
    for (size_t at = 0; at < place; NextCharacter(text, at)) start = at;
    return start;
}

size_t TextEditor::After(size_t place) const
{
    if (place < text.size()) NextCharacter(text, place);
    return place;
}

bool TextEditor::Accepts(char32_t character) const
{
    if (character == '\n') return multiline;
    if (character < ' ' || character == 127) return false;
    const bool isDigit = character >= '0' && character <= '9';
    const bool isSign = character == '-' && caret == 0 && !text.starts_with('-');
    switch (content)
    {
    case InputContent::Integer:
        return isDigit || isSign;
    case InputContent::Decimal:
        return isDigit || isSign || (character == '.' && text.find('.') == text.npos);
    case InputContent::LettersAndDigits:
        return isDigit || (character >= 'a' && character <= 'z') || (character >= 'A' && character <= 'Z');
    default:
        return true;
    }
}

void TextEditor::Type(std::string_view typed)
{
    // Goes first, so that the limit, the sign and the point are judged by the text that remains.
    if (caret != anchor) Erase(true);
    for (size_t at = 0; at < typed.size();)
    {
        const size_t from = at;
        const char32_t character = NextCharacter(typed, at);
        if (!Accepts(character) || (characterLimit > 0 && Count(text) >= characterLimit)) continue;
        text.insert(caret, typed.substr(from, at - from));
        caret += at - from;
    }
    anchor = caret;
}

void TextEditor::Erase(bool forwards)
{
    // Without a selection the caret steps over one character and the anchor stays, which selects
    // just that one. At the text's edge nothing is erased.
    if (caret == anchor) caret = forwards ? After(caret) : Before(caret);
    const size_t start = SelectionStart();
    text.erase(start, SelectionEnd() - start);
    caret = anchor = start;
}
