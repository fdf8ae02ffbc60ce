#pragma once

#include "Solid.h"

#include <map>
#include <string>

/// What stands about in yards and streets, by name ("well", "stall", …).
namespace Props
{
/// Puts one on the ground at a place.
void Put(Solid& model, const std::string& name, Vec at);

using Prop = void(Solid& model, Vec at);
/// Those of workshops, harbours and camps.
extern const std::map<std::string, Prop*> kCrafts;
/// Wonders and miracles that no hall can stand for; they fill a yard.
extern const std::map<std::string, Prop*> kMonuments;
} // namespace Props
