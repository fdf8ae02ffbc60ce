#pragma once

/// Whether a line of text may end between two neighbouring characters: at blanks, and beside ideographs, except where
/// that would begin a line with closing punctuation or end it with an opening bracket.
bool MayBreakBetween(char32_t before, char32_t after);

/// Blanks that give way at a line's end; the no-break space is none.
inline bool IsBlank(char32_t c) { return c == ' ' || c == '\t' || c == 0x3000; }
