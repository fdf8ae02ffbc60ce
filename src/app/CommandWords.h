#pragma once

#include "engine/Args.h"
#include "engine/Geometry.h"
#include "engine/scene/FieldText.h"
#include "protocol/Message.h"

#include <string>
#include <string_view>

/// The words of a driver's command, one after the other; quotes keep blanks together. Throws when one is missing or
/// isn't of the wanted kind.
class CommandWords
{
public:
    explicit CommandWords(std::string_view line);

    bool IsEmpty() const { return rest.empty(); }
    std::string Next();
    template <class T>
    T Next()
    {
        T value{};
        FromText(Next(), value);
        return value;
    }
    /// Positions count as in a picture: from the upper left corner.
    Vector2 NextPixel();
    Vector2Int NextCell() { return {Next<int32_t>(), Next<int32_t>()}; }
    const MessageType& NextMessageType();

    /// All that is left of the line.
    std::string Rest();
    /// As NAME {FIELD: VALUE}; the fields may be left out.
    SharedMessage RestAsMessage();
    /// As a window's arguments.
    Args RestAsArgs();

private:
    void SkipBlanks();

    std::string_view rest;
    bool wasQuoted = false;
};
