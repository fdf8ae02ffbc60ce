#pragma once

#include "config/CsvPacker.h"
#include "config/CsvProvider.h"
#include "config/tables/LanguageTables.h"
#include "engine/files/Files.h"
#include "engine/Platform.h"
#include "tests/Paths.h"

/// Puts the tables in place that the build has packed: what the client has after its start. Texts are Chinese.
inline void LoadSampleTables()
{
    Platform::Get().packagedFolder = BUILD_DIR "/content";
    const auto pack = Files::Read(BUILD_DIR "/served/korvale/CsvPacked.file");
    CsvProvider::Instance().Load(CsvPacker::FromFile(pack.value()));
    langAsset::SetLangAsset(LanguageType::SimplifiedChinese);
}
