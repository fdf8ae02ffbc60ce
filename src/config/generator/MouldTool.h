#pragma once

#include <list>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

class FBaseMould;

/// Values by their keys, and a list of further sets: one for each time that a block is repeated.
class ValuePatch
{
public:
    ValuePatch& Set(const std::string& key, std::string value);
    ValuePatch& Set(const std::string& key, FBaseMould& mould);
    ValuePatch& _Create();

private:
    friend class MouldTool;
    struct VData
    {
        std::string value;
        FBaseMould* mould; // stands there instead of the text
    };
    std::map<std::string, VData> values;
    std::list<ValuePatch> mNexts;
};

/// Writes a text from a template with placeholders, repeated blocks and conditions. The game itself uses nothing of
/// this folder.
///
///     tool.WRITE("name: [Property]");
///     tool.FOR("Variable");
///     tool.WRITE("  field [typename]");
///     tool.END_FOR();
///     tool.Set("Property", "Demo");
///     tool.CreateSet("Variable").Set("typename", "a");
///
/// A placeholder without a value stays as it is.
class MouldTool
{
public:
    MouldTool();
    ~MouldTool();

    // ---- The template
    void WRITE(std::string_view line, std::string_view open = "[", std::string_view close = "]");
    void FOR(const std::string& key);
    void END_FOR();
    /// What follows is written only when the define has that value; after ELSEDEF, only when it hasn't.
    void DEFINE(const std::string& key, bool isDef = true);
    void ELSEDEF();
    void END_DEFINE();
    /// Sets the indentation of the following lines, or adds to it.
    void SPACE(int num, bool add);
    /// Takes back the last characters.
    void BACK(int len);

    // ---- Its values
    void Set(const std::string& key, std::string value);
    void Set(const std::string& key, FBaseMould& mould);
    void SetDefine(const std::string& key, bool isDef) { defines[key] = isDef; }
    /// The values of one more repetition of a block.
    ValuePatch& CreateSet(const std::string& key) { return values[key]._Create(); }
    /// Takes over what another one has and this one lacks.
    void MergeMould(const MouldTool& parent);

    std::string Build();
    void ClearMould();
    void ClearValue();

private:
    enum class PatchType;
    struct MData;
    using MouldPatch = std::vector<MData>;
    /// The sets of the blocks around a place, the innermost first.
    using Around = std::vector<const ValuePatch*>;

    void Add(PatchType type, std::string text = {}, int number = 0, bool flag = false);
    void Render(const MouldPatch& patch, const Around& around, std::string& text);
    void RenderValue(const std::string& key, const Around& around, std::string& text);
    const ValuePatch::VData* Find(const std::string& key, const Around& around) const;
    bool IsCanWrite() const;

    std::map<std::string, ValuePatch> values;
    std::map<std::string, bool> defines;
    std::unique_ptr<MouldPatch> head;
    std::vector<MouldPatch*> open; // the blocks that are being written
    bool isLineStart = true;

    // While it is rendered
    size_t mSpace = 0;
    std::vector<bool> mIsCanWirte;
};
