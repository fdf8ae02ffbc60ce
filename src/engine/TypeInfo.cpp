/*
 * Throws the error for a map that has a key twice.
 */
#include "engine/TypeInfo.h"

#include <stdexcept>

void type_detail::RefuseSecondKey() { throw std::invalid_argument("a map has the same key twice"); }
