#pragma once

#include <string>

/// By which the server knows who plays here. Nobody guesses it: whoever knew it would play his lords. So neither a name
/// (`device.id`) will do, which others can write, too, nor the machine's own, which its other users can read and its
/// copies share.
std::string DeviceId();

/// Who has played before that was so keeps his old one, and his lords. At each login this takes its place, so that the
/// old one opens nobody any more. Else empty.
std::string RenewedDeviceId();
