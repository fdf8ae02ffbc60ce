/*
 * Writes messages to the debug log through one shared function, sent ones in blue and received
 * ones in red.
 */
#include "net/MessageLog.h"

#include "engine/Guarded.h"
#include "engine/Log.h"
#include "framework/Debuge.h"
#include "protocol/Dump.h"

namespace
{
void Write(std::string_view colour, std::string_view what, MessageRef message, std::string_view rest)
{
    // Tested first, because dumping a whole message is work that would be thrown away.
    if (!Debuge::isCs || !Log::Enabled()) return;
    Guarded("log",
            [&]
            {
                Debuge::Log(fmt::format(
                    "<color={}>{}:</color> <color=green>{}</color>  协议头: {}\n<color=yellow>内容: {}</color>{}",
                    colour, what, message.type.name, message.type.opcode, DumpAsString(message), rest));
            });
}
} // namespace

void MessageLog::Sent(std::string_view what, MessageRef message) { Write("blue", what, message, ""); }

void MessageLog::Received(std::string_view what, MessageRef message, size_t length)
{
    // Session passes the size of the whole packet, its two opcode bytes included.
    Write("red", what, message, fmt::format(" 字节长度={}", length));
}
