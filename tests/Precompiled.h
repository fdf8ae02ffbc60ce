#pragma once

// What most tests use, compiled once.

#include "src/Precompiled.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>
