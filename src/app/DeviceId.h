#pragma once

#include <string>

/// By which the server knows who plays here. It tells this user of this machine from all others, without telling which
/// machine it is. So does that of a device with a name (`device.id`): else who writes the same name elsewhere would
/// play its lord.
std::string DeviceId();
