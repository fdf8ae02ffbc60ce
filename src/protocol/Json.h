#pragma once

#include "protocol/Message.h"

#include <nlohmann/json_fwd.hpp>

/// The fields that differ from their defaults, by their names. Masked fields are left out.
nlohmann::json ToJson(MessageRef message);

/// A message of this type with the fields that the object names. Throws on a name that it doesn't have and on a value
/// of another kind.
SharedMessage FromJson(const MessageType& type, const nlohmann::json& fields);
