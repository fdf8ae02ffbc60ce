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
                               u"–—•…※№★☆♀♂♠-♯①-⑳ 、-〜 ぁ-ゖ ァ-ヾ 一-鿯 가-힣 ！-～]",
                               error);
    }();
    return drawn.contains(static_cast<UChar32>(letter));
}

/// In simplified characters, and without accents.
constexpr const char16_t* kPlainly =
    u"::Traditional-Simplified; ::Latin-ASCII; ::NFD; ::[\\u0300-\\u036F] Remove; ::NFC; [vV][vV]>w;";

/// Letters that the game's font draws nearly alike, as its pictures at the size of the chat say: each before the one
/// for which it is taken.
constexpr std::u16string_view kAlike =
    u"пn㫪春䇔嬴丏丐乌鸟乹轧亷廉仼任佒侠余佘倠惟倶具偊偶偻倭僈慢免兔兵乒冐胃冑胃冨富凖准剌刺匤匡卪卩台刮吀吁吿告呉吴"
    u"呑吞哄关唍院唽哳啔启喗晖喛暖喣煦嘠嘎噇瞳噉瞰噋暾噡瞻嚁曜嚑曛嚔嚏嚝旷囇哂囦困囯国围园圏圈圕圊圡土垀坪墓募増增墷烨"
    u"壧俨壷壶夀寿夑燮夬夫夭天奷奸妺妹姫姬姶始姸妍婜娶婿婧媦婧嫒媛嫺娴嬔嬎孅歼宇字宻密寳宝尙尚屛屏岜岂岨蛆峉客峣蛲嶆螬"
    u"嶑蟓嶦蟾嶿蠕已己巳己巿市帀币帩峭幛嶂幤币并井庒庄庾庚开关弻弼彚汇彛彝彜彝徙徒徳德徻侩徾征怐恂怱忽恇框情倩愼慎愽博"
    u"慠傲憟栗憪悯憹侬懅据懤俦懴忏戃傥戅戆戍戌戵戳戸户扺抵抌枕抜拔抺抹拁枷拑柑挏桐挧栩挴梅挷梆挿插捒拣捜搜捸棣捿栖掁枨"
    u"掕棱掤棚掲揭揇楠揕椹揳楔揵楗揷插揺摇搒榜搙褥摡概摰挚撃击撜橙撤撒撱椭撽徼擡刮擪厣擳栉攋獭攑榉攞椤敇敕敎教敞敝旦且"
    u"旽吨昒吻昡眩昧味昩味昬昏昵呢昻昂昽咙晀眺晆哇晎关晒哂晔哗晙唆晞唏晣哳晤唔晥院晩晚晬啐晭啁晰哳晳皙晽啉暄喧暏睹暗喑"
    u"暟皑暧暖暩际暪瞒暵叹暸了暿嘻曀噎曈瞳曕瞻曘嚅曡叠曤嚯曯瞩曱甲曺曹曽曾朂最末未朿束杄杆杅杆杨扬杭抗杮柿東束杸投枇批"
    u"果杲枝技枢抠枦护枪抢柆拉柏拍柘拓柙押柚抽柛神柠拧柦担柬束柱拄柷祝査查栂拇栊拢栏拦栒枸栓拴栕柜栜栋栝括栿袱桂挂桉按"
    u"桔拮桡挠桤恺桶捅桿捍梃挺梋捐梢捎梱捆检捡棤措棬卷棭掖棰捶棳裰椄接椎推椯揣椰揶椽掾楅福楇祸楎挥楑揆楞愣楫揖楱揍楷揩"
    u"楸揪楼搂榆揄榐搌榺胜槈褥槎搓槏搛槒搐槜携槢折模摸樱撄樶撮橃拨橄撖橅抚橇撬橎播橕撑橛撅橝掸橦撞檀擅檄徼檅秽檈擐檎擒"
    u"檚憷檛挝檫擦檽襦櫂擢櫅挤櫊搁櫖栌櫗袜櫼忏欀攘欃搀欑攒欔攫歨走歩步歴历殎殃殻壳毎每汆氽汊汉汩汨沬沫洒俪洓涑涧润淸清"
    u"湽淄溃渍滤泸澖润灛澜灭减烂斓烔炯烕威焩堋煕熙熉埙熳墁燗焖爈炉爖垅爠耀牓膀牗牖牺栖狅狂狊昊狥狗玊玉玨珏珎珍瑷瑗甁瓶"
    u"甴由甶由画昼畬畲疽疸痐痼痩瘦癎痫皌味皢晓皣哗皧暖盂孟盰盱盹吨眀明眧昭眬咙眭哇眶哐睆院睌晚睛晴睮喻睱暇睲腥睴晖睼堤"
    u"睽暌瞄喵瞅啾瞋嗔瞍嗖瞑暝瞙膜瞟嘌瞧噍瞪噔瞱哗瞹暖矃咛矄曛矅曜矋瞩矌旷矑胪矖哂祅袄祜枯祧桃祬桎祵捆祶梯祺棋祼棵祾棱"
    u"禃植禇褚禙褙禞槁禠褫禢拓禬桧禺禹秊季穂穗穈糜穚桥穯穑竒奇笶笑筯筋筳筵筺筐簒篡籔薮籕籀籖签籣兰粙釉糥糯糱蘖絇绚綀练"
    u"繋系给绐缋绩网纲羙美羸嬴翆翠聡聪肈肇胄胃胹腼胼肼膁赚膘嘌膦瞵膯噔膽瞻臝嬴舂春舗铺芉芋芓芋苔笞苖苗英芙苵芙苿茉茍苟"
    u"茘荔茣莫莚莛莬菟菁箐菅管菒杲菚笺萈苋萝箩葪蓟蒌篓蒧蒇蓗蓰蓠篱蔶蒉蕂藤薕帘薝檐薫薰藢薇蘀箨蘗蘖蚬岘蜓蜒蝑猬蝞嵋蝼嵝"
    u"蝾嵘螦螺蟑嶂蟧崂蠃嬴蠒玺蠺蚕衱极衲枘衼技袐秘袓祖袔柯袖抽袯拨袷拾裄桁裗梳補捕裩棍裶排裸棵裿掎褀棋褉禊褊犏褔福褛搂"
    u"褝禅褴槛褿槽襊撮襌禅襐橡襱拢覇霸觬鲵訏讦訚板詥诒誎诔誔诞諌谏讃赞豖豕賟腆賷赍贌蹼贚咙贡买贵责赢嬴跌趺躝谰躟镶軯轷"
    u"輺辎迀迂迵迥迸进逥回逬进邘邗郉邢郷乡鄥邬酑酐酔醉鋉炼錬炼鍸糊鎕镛鏳镨鐖饥鐗锏鐥鳝钽钜镧谰閊问閕闸閙关閛闸閜闸閞关"
    u"閠关閳闱閴关閵闻閸闸閺闱闉闱闑闱闚阃闝闱闟闱闦阗闩门闬闫闰关间问闵关闶关闺闸闽关闾闻闿闱阀闻阂板阅关阆板阉闸阊闱"
    u"阌闱阎闻阑闸阒板阓阗阖闸阘闱阚闱阛阗阶喈陇胧陈阵陜陕陠哺陲睡隃喻隒赚隞嗷隥噔隩噢隭嚅隮哜隷隶雈萑雎睢雷雪靑胃青胃"
    u"頣颐頬颊颕颖颴飑飅飕饠锣饡赞馄锟駄驮駨驹騒骚驘嬴骛惊髙高髥髯髪发鬫闱鬰郁鮰锢鰧腾鰴霉鰿鲼鱓觯鲀钝鲴锢鳖鳌鳙镛鵣鸫"
    u"鶫鸫鷴鹇鷼鹇鸁嬴鸜鹳鸣呜麋麇麺面黒黑黙默鼔鼓齵龋鿆祓鿋禧";

char16_t Usual(char16_t letter)
{
    static const std::map<char16_t, char16_t> usual = []
    {
        std::map<char16_t, char16_t> pairs;
        for (size_t at = 0; at < kAlike.size(); at += 2) pairs.emplace(kAlike[at], kAlike[at + 1]);
        return pairs;
    }();
    const auto found = usual.find(letter);
    return found == usual.end() ? letter : found->second;
}

/// As `kPlainly` and `kAlike` say, and without the blanks, signs and widths that whoever types a name may leave out or
/// take for others. All of a name that has nothing else.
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
    for (int32_t at = 0; at < whole.length(); ++at) whole.setCharAt(at, Usual(whole.charAt(at)));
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
    const auto isIn = [look = LookOf(name)](const char* word) { return look.Contains(LookOf(word)); };
    const bool isServers = std::ranges::any_of(std::array{"系统", "System", "官方", "客服", "管理员"}, isIn);
    Require(!isServers, "这个名字已经有人用了");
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
