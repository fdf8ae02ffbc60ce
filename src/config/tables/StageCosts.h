#pragma once

#include "records/tables/BaseAssetProperty.h"

/// Reads the price text of a wonder or a skill. A ">" between two goods begins the next stage: {1,100},{2,50>3,7} is
/// 100 of good 1 and 50 of good 2, then 7 of good 3.
std::vector<need_resData> StageCosts(std::string_view text);
