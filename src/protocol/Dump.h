#pragma once

#include "protocol/Message.h"

/// The message as the log shows it, without its masked fields.
std::string DumpAsString(MessageRef message);
