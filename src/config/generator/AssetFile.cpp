/*
 * Generates the header of a table class from a template. The setters only collect values, and
 * OnInit lays down the lines with their placeholders, so setters may be called in any order before
 * Build. Each record struct is a part with a template of its own, which takes the place of one
 * [ClassKey] line.
 */
#include "config/generator/AssetFile.h"

namespace
{
void WriteSubClass(MouldTool& tool)
{
    tool.WRITE("struct [SubProperty]");
    tool.WRITE("{");
    tool.FOR("SubVariable");
    tool.WRITE("    [subName]{};");
    tool.END_FOR();
    tool.WRITE("    MEMBERS([SubMembers])");
    tool.WRITE("};");
}
} // namespace

CsvAssetFile::CsvAssetFile(const std::string& name) : CsvAssetFile(name, "CSV_TABLE") {}

CsvAssetFile::CsvAssetFile(const std::string& name, const std::string& macro)
{
    tool.Set("Property", name);
    tool.Set("Macro", macro);
    // Needed for a row without variables: a placeholder that has no value would be written out as
    // [Members].
    tool.Set("Members", "");
}

void CsvAssetFile::SetNamespace(const std::string& name)
{
    // The define switches on the opening and closing lines of the namespace, so it has to be set
    // along with the name.
    tool.SetDefine("NameSpack", true);
    tool.Set("NameSpace", name);
}

void CsvAssetFile::SetVariable(const std::string& type, const std::string& name)
{
    tool.CreateSet("Variable").Set("type", type).Set("typename", name);
    // Each name brings its own leading comma because the list follows the base class: id and food
    // give MEMBERS_AND(BaseAssetProperty, id, food).
    tool.Set("Members", members += ", " + name);
}

void CsvAssetFile::SetSubClass(const std::string& className, const std::vector<std::string>& variables)
{
    FBaseMould& part = CreateSubMould(WriteSubClass);
    std::string names;
    for (const std::string& variable : variables)
    {
        part.GetTool().CreateSet("SubVariable").Set("subName", variable);
        // The name is what follows the last space: "int id" and "int num" give "id, num".
        names += (names.empty() ? "" : ", ") + variable.substr(variable.rfind(' ') + 1);
    }
    part.GetTool().Set("SubProperty", className);
    part.GetTool().Set("SubMembers", names);
    // The set only refers to the part; this file owns it.
    tool.CreateSet("SubClass").Set("ClassKey", part);
}

void CsvAssetFile::OnInit(MouldTool& tool)
{
    tool.WRITE("#pragma once");
    tool.WRITE("");
    tool.WRITE("#include \"config/Table.h\"");
    tool.WRITE("#include <string>");
    tool.WRITE("#include <vector>");
    tool.WRITE("");
    tool.DEFINE("NameSpack");
    tool.WRITE("namespace [NameSpace]");
    tool.WRITE("{");
    // Indents everything up to the SPACE(-4) below, which must stand under the same define, or the
    // indentation would not return to its old width.
    tool.SPACE(4, true);
    tool.END_DEFINE();
    tool.FOR("SubClass");
    tool.WRITE("[ClassKey]");
    tool.END_FOR();
    tool.WRITE("");
    tool.WRITE("struct [Property]Property : BaseAssetProperty");
    tool.WRITE("{");
    tool.FOR("Variable");
    tool.WRITE("    [type] [typename]{};");
    tool.END_FOR();
    tool.WRITE("    MEMBERS_AND(BaseAssetProperty[Members])");
    tool.WRITE("};");
    tool.WRITE("");
    tool.WRITE("/// Listed in a .cpp file: [Macro]([Property]Asset)");
    tool.WRITE("class [Property]Asset final : public Table<[Property]Asset, [Property]Property>");
    tool.WRITE("{");
    tool.WRITE("};");
    tool.DEFINE("NameSpack");
    tool.SPACE(-4, true);
    tool.WRITE("}");
    tool.END_DEFINE();
}
