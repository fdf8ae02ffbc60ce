#pragma once

#include "records/tables/BaseAssetProperty.h"

/// A text in every language.
struct langProperty : BaseAssetProperty
{
    std::string ID;
    std::string SimplifiedChinese;
    std::string English;
    std::string Turkish;
    std::string TraditionalChinese;
    std::string French;
    std::string German;
    std::string Indonesian;
    std::string Spanish;
    std::string Italian;
    std::string Portuguese;
    std::string Korean;
    std::string Arabic;
    std::string Polish;
    std::string Czech;
    std::string Russian;
    std::string Persian;
    std::string Japanese;
    std::string Hindi;
    std::string Afrikaans;
    std::string Belarusian;
    std::string Bulgarian;
    std::string Catalan;
    std::string Danish;
    std::string Dutch;
    std::string Finnish;
    std::string Greek;
    std::string Hungarian;
    std::string Icelandic;
    std::string Norwegian;
    std::string Romanian;
    std::string SerboCroatian;
    std::string Thai;
    std::string Ukrainian;
    std::string Vietnamese;
    std::string Lithuanian;
    std::string Hebrew;
    std::string Estonian;
    std::string Basque;
    std::string Mongolian;
    std::string Irish;
    std::string Filipino;
    std::string Latin;
    std::string Lao;
    std::string Burmese;
    std::string Welsh;
    std::string Uzbek;
    std::string Luxembourgish;
    std::string Serbian;
    std::string Hawaiian;
    std::string Kazak;
    std::string Kyrgyz;

    MEMBERS_AND(BaseAssetProperty, ID, SimplifiedChinese, English, Turkish, TraditionalChinese, French, German,
                Indonesian, Spanish, Italian, Portuguese, Korean, Arabic, Polish, Czech, Russian, Persian, Japanese,
                Hindi, Afrikaans, Belarusian, Bulgarian, Catalan, Danish, Dutch, Finnish, Greek, Hungarian, Icelandic,
                Norwegian, Romanian, SerboCroatian, Thai, Ukrainian, Vietnamese, Lithuanian, Hebrew, Estonian, Basque,
                Mongolian, Irish, Filipino, Latin, Lao, Burmese, Welsh, Uzbek, Luxembourgish, Serbian, Hawaiian, Kazak,
                Kyrgyz)
};
