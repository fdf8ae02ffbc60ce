#pragma once

#include "protocol/Message.h"

/// What players write is never markup. So the tags in a message that has arrived become plain text, but for those of
/// the few texts that `PlainTexts.cpp` lists. No window needs to care about names and notices.
void MakePlain(const MessageType& type, void* message);
