#include "server/rules/accounts/Names.h"

#include "engine/Platform.h"
#include "engine/text/Utf8.h"
#include "server/frame/Refusal.h"

#include <unicode/normalizer2.h>
#include <unicode/translit.h>
#include <unicode/uchar.h>
#include <unicode/uniset.h>
#include <unicode/unistr.h>
#include <unicode/uscript.h>
#include <unicode/uspoof.h>

namespace Server
{
namespace
{
bool IsBlank(char32_t letter) { return letter == ' ' || letter == 0x3000; }

bool IsQuotationMark(char32_t letter)
{
    return u_hasBinaryProperty(static_cast<UChar32>(letter), UCHAR_QUOTATION_MARK);
}

/// All that the game's font draws: any other letter is the same box. Without signs that have no width, the radicals of
/// dictionaries, and rare letters that hardly anybody tells from the usual ones beside them.
bool IsDrawn(char32_t letter)
{
    static const auto drawn = []
    {
        UErrorCode error = U_ZERO_ERROR;
        return icu::UnicodeSet(u"[\\u0020-~ ¡-¬ ®-ÿ ĀāĂăĐđĒēĨĩĪīŌōŨũŪūƠơƯư Ǎ-ǜ Ạ-ỹ Α-Ρ Σ-Ω α-ω ЁА-яё"
                               u"–—•…※№★☆♀♂♠-♯①-⑳ 、-〜 ぁ-ゖ ァ-ヾ ㄅ-ㄩ 一-鿯 가-힣 ！-～]",
                               error);
    }();
    return drawn.contains(static_cast<UChar32>(letter));
}

/// In simplified characters without accents, and the usual one in the place of an odd one that is drawn nearly like it.
constexpr const char16_t* kPlainly =
    u"::Traditional-Simplified; ::Latin-ASCII; ::NFD; ::[\\u0300-\\u036F] Remove; ::NFC;"
    u"囯>国; 圡>土; 玊>玉; 夬>夫; 仼>任; 庒>庄; 戸>户; 呉>吴; 尙>尚; 妺>妹; 姸>妍; 姫>姬; 宻>密; 冨>富;"
    u"徳>德; 愼>慎; 敎>教; 昻>昂; 狊>昊; 昬>昏; 眀>明; 㫪>春; 晳>皙; 曽>曾; 曺>曹; 査>查; 歩>步; 毎>每; 沬>沫; 淸>清;"
    u"烕>威; 煕>熙; 夑>燮; 玨>珏; 珎>珍; 𤨁>瑨; 竒>奇; 穂>穗; 羙>美; 翆>翠; 聡>聪; 肈>肇; 苿>茉; 薫>薰; 覇>霸;"
    u"夀>寿; 彚>汇; 揷>插; 挿>插; 閠>闰; 抺>抹; 甴>由; 嬔>嬎; 褀>祺; 禇>褚; 褔>福; 酔>醉; 靑>青; 髙>高; 黙>默; 䇔>嬴; "
    u"vv>w;";

/// As `kPlainly` says, and without the blanks, signs and widths that whoever types a name may leave out or take for
/// others. All of a name that has nothing else.
icu::UnicodeString LettersOf(const icu::UnicodeString& name, UErrorCode& error)
{
    const auto isKept = [&](UChar32 letter) // and marks that are letters of their script
    {
        const UScriptCode script = uscript_getScript(letter, &error);
        return (U_GET_GC_MASK(letter) & (U_GC_L_MASK | U_GC_N_MASK)) != 0 ||
               ((U_GET_GC_MASK(letter) & U_GC_M_MASK) != 0 && script != USCRIPT_INHERITED && script != USCRIPT_COMMON);
    };
    const icu::Normalizer2* form = icu::Normalizer2::getNFKCInstance(error);
    UParseError fault;
    static const std::unique_ptr<icu::Transliterator> plain(
        icu::Transliterator::createFromRules("Plainly", kPlainly, UTRANS_FORWARD, fault, error));
    icu::UnicodeString whole = form ? form->normalize(name, error) : name;
    if (plain) plain->transliterate(whole);
    icu::UnicodeString letters;
    for (int32_t at = 0; at < whole.length(); at = whole.moveIndex32(at, 1))
    {
        const UChar32 letter = whole.char32At(at);
        if (isKept(letter)) letters.append(letter);
    }
    return letters.isEmpty() ? whole : letters;
}
} // namespace

void RequireName(const std::string& name)
{
    Require(name.find_first_not_of(' ') != std::string::npos, "1293");
    const auto require = [](bool isFine) { Require(isFine, "名称含有不能使用的字符"); };
    char32_t last = ' ';
    for (size_t at = 0; at < name.size();)
    {
        const char32_t letter = NextCharacter(name, at);
        require(IsBlank(letter) ? !IsBlank(last) : letter != '<' && letter != '>' && IsDrawn(letter));
        // Sentences set names in quotation marks.
        require(!IsQuotationMark(letter) || (letter == '\'' && !IsQuotationMark(last)));
        last = letter;
    }
    require(!IsBlank(last));
}

Look LookOf(const std::string& name)
{
    UErrorCode error = U_ZERO_ERROR;
    static const icu::LocalUSpoofCheckerPointer known(uspoof_open(&error));
    icu::UnicodeString letters = LettersOf(icu::UnicodeString::fromUTF8(name), error), shape;
    uspoof_getSkeletonUnicodeString(known.getAlias(), 0, letters, shape, &error);
    if (U_FAILURE(error)) throw std::runtime_error(fmt::format("names can't be compared: {}", u_errorName(error)));
    Look look;
    shape.toUTF8String(look.shape);
    letters.foldCase().toUTF8String(look.letters);
    return look;
}

std::string LocalText::Here() const { return Platform::Get().systemLanguage.starts_with("zh") ? chinese : english; }
} // namespace Server
