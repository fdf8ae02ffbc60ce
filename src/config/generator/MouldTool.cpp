/*
 * Keeps a template as a list of steps and plays them back into a text. WRITE, FOR, DEFINE and the
 * like append steps to the innermost open block; Set, CreateSet and SetDefine fill the values
 * apart from that, so template and values may come in any order before Build. Render walks the
 * steps and calls itself for every repetition of a block, while RenderValue fills a placeholder
 * with text or with a whole part. Indentation and the stack of conditions are state shared by all
 * levels of one rendering.
 */
#include "config/generator/MouldTool.h"

#include "config/generator/FBaseMould.h"

#include <algorithm>

enum class MouldTool::PatchType
{
    PT_Value,
    PT_Analy, // a placeholder
    PT_For,
    PT_Space,
    PT_Back,
    PT_DEFINE,
    PT_ELSE,
    PT_END,
    PT_LineHead
};

// One step. What the fields mean hangs on the type: strValue is a text or a key, number a width or
// a length, flag the wanted value of a define or, for PT_Space, whether to add.
struct MouldTool::MData
{
    PatchType type;
    std::string strValue;
    int number;
    bool flag;
    std::unique_ptr<MouldPatch> patchValue; // of a repeated block
};

ValuePatch& ValuePatch::Set(const std::string& key, std::string value)
{
    values[key] = {std::move(value), nullptr};
    return *this;
}
ValuePatch& ValuePatch::Set(const std::string& key, FBaseMould& mould)
{
    // Only the pointer is kept, so the mould must live until the text is built.
    values[key] = {{}, &mould};
    return *this;
}
// The sets lie in a std::list, so a reference handed out here stays valid when more are added.
ValuePatch& ValuePatch::_Create() { return mNexts.emplace_back(); }

MouldTool::MouldTool() { ClearMould(); }
MouldTool::~MouldTool() = default;

void MouldTool::Add(PatchType type, std::string text, int number, bool flag)
{
    open.back()->push_back({type, std::move(text), number, flag, nullptr});
}

void MouldTool::WRITE(std::string_view line, std::string_view openMark, std::string_view closeMark)
{
    // An empty line gets no line head, and so no trailing blanks.
    if (isLineStart && !line.empty()) Add(PatchType::PT_LineHead);
    for (size_t from; (from = line.find(openMark)) != line.npos;)
    {
        const size_t key = from + openMark.size();
        const size_t end = line.find(closeMark, key);
        // An opening mark without a closing one is plain text, together with the rest of the line.
        if (end == line.npos) break;
        // "name: [Property]" becomes the text "name: ", the placeholder Property and a last text
        // with just the line break.
        Add(PatchType::PT_Value, std::string(line.substr(0, from)));
        Add(PatchType::PT_Analy, std::string(line.substr(key, end - key)));
        line.remove_prefix(end + closeMark.size());
    }
    Add(PatchType::PT_Value, std::string(line) + "\n");
    isLineStart = true;
}

void MouldTool::FOR(const std::string& key)
{
    Add(PatchType::PT_For, key);
    // From here on Add writes into the new block. The pointer holds although the outer vector may
    // grow, because the block lies on the heap.
    open.push_back((open.back()->back().patchValue = std::make_unique<MouldPatch>()).get());
}
void MouldTool::END_FOR()
{
    // The outermost block always stays open, so a surplus END_FOR does nothing.
    if (open.size() > 1) open.pop_back();
}

void MouldTool::DEFINE(const std::string& key, bool isDef) { Add(PatchType::PT_DEFINE, key, 0, isDef); }
void MouldTool::ELSEDEF() { Add(PatchType::PT_ELSE); }
void MouldTool::END_DEFINE() { Add(PatchType::PT_END); }

void MouldTool::SPACE(int num, bool add)
{
    // At the start of a part that goes on with another line there is no line head to bring the
    // indentation, so the blanks are written directly.
    if (!isLineStart && num > 0) Add(PatchType::PT_Value, std::string(num, ' '));
    // The width is worked out only in Render: 4 and then an added -4 give 0, and it never falls
    // below that.
    Add(PatchType::PT_Space, {}, num, add);
}
void MouldTool::BACK(int len) { Add(PatchType::PT_Back, {}, len); }

// Replaces the whole entry of the key, including the sets that CreateSet has gathered under it.
void MouldTool::Set(const std::string& key, std::string value)
{
    (values[key] = ValuePatch()).Set(key, std::move(value));
}
void MouldTool::Set(const std::string& key, FBaseMould& mould) { (values[key] = ValuePatch()).Set(key, mould); }

void MouldTool::MergeMould(const MouldTool& parent)
{
    values.insert(parent.values.begin(), parent.values.end());
    defines.insert(parent.defines.begin(), parent.defines.end());
}

void MouldTool::ClearMould()
{
    head = std::make_unique<MouldPatch>();
    // The old pointers led into the template that was just replaced.
    open = {head.get()};
    ClearValue();
}
void MouldTool::ClearValue()
{
    values.clear();
    defines.clear();
    mSpace = 0;
    mIsCanWirte.clear();
}

std::string MouldTool::Build()
{
    std::string text;
    Render(*head, {}, text);
    return text;
}

// A single false condition is enough, so a block inside a skipped one stays skipped whatever its
// own define says.
bool MouldTool::IsCanWrite() const { return std::ranges::count(mIsCanWirte, false) == 0; }

void MouldTool::Render(const MouldPatch& patch, const Around& around, std::string& text)
{
    for (const MData& item : patch)
    {
        // Conditions are handled even in skipped text, or the ELSEDEF and END_DEFINE that belong
        // to it would be missed. A define that was never set counts as false.
        if (item.type == PatchType::PT_DEFINE)
            mIsCanWirte.push_back(defines[item.strValue] == item.flag);
        else if (item.type == PatchType::PT_ELSE && !mIsCanWirte.empty())
            mIsCanWirte.back() = !mIsCanWirte.back();
        else if (item.type == PatchType::PT_END && !mIsCanWirte.empty())
            mIsCanWirte.pop_back();
        if (!IsCanWrite()) continue;

        if (item.type == PatchType::PT_Value)
            text += item.strValue;
        else if (item.type == PatchType::PT_Analy)
            RenderValue(item.strValue, around, text);
        else if (item.type == PatchType::PT_Space)
            mSpace = std::max(0, item.number + (item.flag ? static_cast<int>(mSpace) : 0));
        else if (item.type == PatchType::PT_Back)
            text.resize(text.size() - std::min<size_t>(item.number, text.size()));
        else if (item.type == PatchType::PT_LineHead)
            text.append(mSpace, ' ');
        else if (item.type == PatchType::PT_For && values.contains(item.strValue))
            for (const ValuePatch& repetition : values[item.strValue].mNexts)
            {
                // The new set goes in front, so its values hide those of the same key in outer
                // blocks.
                Around inner{&repetition};
                inner.insert(inner.end(), around.begin(), around.end());
                Render(*item.patchValue, inner, text);
            }
    }
}

const ValuePatch::VData* MouldTool::Find(const std::string& key, const Around& around) const
{
    for (const ValuePatch* set : around)
        if (const auto found = set->values.find(key); found != set->values.end()) return &found->second;
    // A plain value lies under its key twice, in the entry and again inside it. An entry made by
    // CreateSet alone lacks the inner one and counts as not found.
    const auto set = values.find(key);
    if (set == values.end()) return nullptr;
    const auto found = set->second.values.find(key);
    return found == set->second.values.end() ? nullptr : &found->second;
}

void MouldTool::RenderValue(const std::string& key, const Around& around, std::string& text)
{
    const ValuePatch::VData* const found = Find(key, around);
    if (!found)
        text += "[" + key + "]";
    else if (!found->mould)
        text += found->value;
    else
    {
        MouldTool& inner = found->mould->GetTool();
        inner.isLineStart = false; // it goes on with this line
        inner.mSpace = mSpace;
        // Must follow the change of isLineStart, since WRITE decides during Init whether the first
        // line gets a line head. When the part is rendered again, Init does nothing.
        found->mould->Init();
        // The part gets the sets around the placeholder, so it can use the values of the
        // repetition in which it stands.
        inner.Render(*inner.head, around, text);
        if (!text.empty()) text.pop_back(); // the end of its last line: this one has its own
    }
}
