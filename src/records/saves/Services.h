#pragma once

// clang-format off
/// What buildings do for the cells around them: its name, what is logged before its record is read, and the rows of
/// building.csv that give it. A line here gives it a record (DataWellService), the player's copy of that
/// (RoleManager::mDataWellService) and its ServiceKind.
#define SERVICES(SERVICE)                                                                                              \
    SERVICE(Well,             nullptr,                           6017, 6023)                                           \
    SERVICE(Watchtower,       nullptr,                           6073, 6074) /* given by a Tower */                    \
    SERVICE(CatchFastRoom,    nullptr,                           6071, 6072) /* given by a TourTower */                \
    SERVICE(Pharmacy,         "重新读mDataPharmacyService",      6048)                                                 \
    SERVICE(Restaurant,       "重新读_mDataRestaurantService",   16001)                                                \
    SERVICE(Fane,             nullptr,                           6022)                                                 \
    SERVICE(Flax,             "重新读_mDataFlaxService",         16006)                                                \
    SERVICE(Acupuncture,      nullptr,                           6049)                                                 \
    SERVICE(Porcelain,        nullptr,                           16005)                                                \
    SERVICE(Music,            nullptr,                           6067)                                                 \
    SERVICE(Lacquerware,      "重新读mDataLacquerwareService",   16002)                                                \
    SERVICE(DaoistShrine,     nullptr,                           6050)                                                 \
    SERVICE(TaxBureau,        nullptr,                           6076)                                                 \
    SERVICE(BuddhistTemple,   nullptr,                           6052)                                                 \
    SERVICE(AcrobaticsSchool, nullptr,                           6068)                                                 \
    SERVICE(Pagoda,           "重新读_mDataPagodaService",       6053)                                                 \
    SERVICE(Silk,             nullptr,                           16003)                                                \
    SERVICE(Tea,              nullptr,                           16004)                                                \
    SERVICE(Brass,            nullptr,                           16007)                                                \
    SERVICE(Confucian,        nullptr,                           6054)                                                 \
    SERVICE(Traditional,      nullptr,                           6069) /* opera schools */                             \
    SERVICE(Theatricalstage,  nullptr,                           6070)
// clang-format on
