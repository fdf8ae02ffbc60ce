/*
 * Writes messages to the log as coloured text, blue for sent and red for received, through one
 * helper that builds the dump only when the log is in use.
 */
#include "net/dispatch/MessageLog.h"

#include "engine/Guarded.h"
#include "engine/Log.h"
#include "framework/Debuge.h"
#include "protocol/Dump.h"

namespace
{
void Write(std::string_view colour, std::string_view what, MessageRef message, size_t length)
{
    if (!Debuge::isCs || !Log::Enabled()) return; // spares the dump
    Guarded("log",
            [&]
            {
                // A length of 0, as Sent passes, leaves out the byte count; a received body of 10
                // bytes with its opcode is shown as 12.
                Debuge::Log(fmt::format(
                    "<color={}>{}:</color> <color=green>{}</color>  协议头: {}\n<color=yellow>内容: {}</color>{}",
                    colour, what, message.type.name, message.type.opcode, DumpAsString(message),
                    length ? fmt::format(" 字节长度={}", length) : ""));
            });
}
} // namespace

void MessageLog::Sent(std::string_view what, MessageRef message) { Write("blue", what, message, 0); }

void MessageLog::Received(std::string_view what, MessageRef message, size_t length)
{
    Write("red", what, message, length);
}
