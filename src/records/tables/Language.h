#pragma once

#include "records/tables/BaseAssetProperty.h"

/// A text in the languages that its table has columns for.
struct langProperty : BaseAssetProperty
{
    std::string ID;
    std::vector<std::string> others;

    MEMBERS_AND(BaseAssetProperty, ID, others)
};
