/*
 * Writes objects as text in braces, such as `{a=1,b={2,3}}`, and reads it back leniently. Writer
 * follows TypeInfo, puts a comma behind each value and takes the last one away when a group
 * closes. Reader splits one group at a time into Items, which lie on a stack shared by all levels
 * and point into the text, so the text must outlive the reading. A number that is missing or can't
 * be read becomes 0; a surplus closing brace throws.
 */
#include "engine/packs/StringSerialize.h"

#include <algorithm>
#include <cctype>
#include <charconv>
#include <fmt/format.h>
#include <iterator>
#include <stdexcept>

namespace
{
using Kind = TypeInfo::Kind;

class Writer
{
public:
    // Takes off the comma behind the outermost value and moves the text out, so a Writer serves
    // once.
    std::string Finish()
    {
        CloseList();
        return std::move(text);
    }

    void Write(std::string_view name, const void* value, const TypeInfo& type)
    {
        text += name;
        if (!name.empty()) text += '=';
        switch (type.kind)
        {
        case Kind::Int:
            return Number<int32_t>("{},", value);
        case Kind::Long:
            return Number<int64_t>("{},", value);
        case Kind::Byte:
            return Number<uint8_t>("{},", value);
        case Kind::Float:
            // Seven digits don't hold every float: 12345678 is written as 1.234568E+07 and comes
            // back as 12345680. Infinity and NaN are written with an N and so read as 0.
            return Number<float>("{:.7G},", value);
        case Kind::Bool:
            text += *static_cast<const bool*>(value) ? "True," : "False,";
            return;
        case Kind::Text:
            // The braces keep commas and equals signs in the text from splitting it into items.
            text.append("{").append(*static_cast<const std::string*>(value)).append("},");
            return;
        case Kind::Reference:
            // The name already stands in the text, so it isn't passed on.
            return Write({}, type.items(value).first, *type.element);
        default:
            break;
        }
        text += '{';
        if (type.members)
            for (const TypeInfo::Member& member : type.members())
                Write(member.name, static_cast<const char*>(value) + member.offset, *member.type);
        else if (type.kind == Kind::Map)
            type.eachEntry(value,
                           [&](const void* key, const void* entry)
                           {
                               // Keys and values follow each other as items of their own: 1 to 5
                               // and 2 to 7 give `{1,5,2,7}`.
                               Write({}, key, *type.key);
                               Write({}, entry, *type.element);
                           });
        else if (type.kind == Kind::List)
            for (auto [item, count] = type.items(value); count > 0; --count, item += type.element->size)
                Write({}, item, *type.element);
        CloseList();
        text += "},";
    }

private:
    template <class T>
    void Number(const char* format, const void* value)
    {
        fmt::format_to(std::back_inserter(text), fmt::runtime(format), *static_cast<const T*>(value));
    }
    void CloseList()
    {
        if (text.size() > 1 && text.back() == ',') text.pop_back();
    }

    std::string text;
};

std::string_view WithoutBlanks(std::string_view text)
{
    constexpr const char* blanks = " \t\n\v\f\r";
    const size_t first = text.find_first_not_of(blanks);
    return first == text.npos ? std::string_view() : text.substr(first, text.find_last_not_of(blanks) + 1 - first);
}

// The whole text must be one number that fits: `12x`, `1.5` for an int and `300` for a byte all
// give 0. The plus sign is removed because from_chars doesn't accept one.
template <class T>
T Parse(std::string_view text)
{
    text = WithoutBlanks(text);
    if (text.starts_with('+')) text.remove_prefix(1);
    T number = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    return error == std::errc() && end == text.data() + text.size() ? number : 0;
}

/// Commas between the digits before the decimal point group them: 1,5 is 15.
float ParseFloat(std::string_view text)
{
    if (text.find_first_of("nN") != text.npos) return 0; // from_chars knows "inf" and "nan"
    const size_t comma = text.find(',');
    if (comma == text.npos) return Parse<float>(text);

    std::string digits(text);
    const size_t point = std::min(digits.find('.'), digits.size());
    const bool isGrouping = comma > 0 && std::isdigit(static_cast<unsigned char>(digits[comma - 1]));
    // Only commas before the point go: `1,234.5` becomes 1234.5, while `1.2,3` keeps its comma and
    // reads as 0. Such commas arrive only from values in braces, as plain items are split at them.
    if (isGrouping) digits.erase(std::remove(digits.begin(), digits.begin() + point, ','), digits.begin() + point);
    return Parse<float>(digits);
}

// Everything but "false", in capitals or not, is true, even `0` and an empty text. Setting the bit
// 0x20 turns a capital letter into its small one.
bool ParseBool(std::string_view text)
{
    text = WithoutBlanks(text);
    constexpr std::string_view no = "false";
    return !std::equal(text.begin(), text.end(), no.begin(), no.end(), [](char a, char b) { return (a | 0x20) == b; });
}

/// One item of a group: `name=value`, `value`, `name={...}` or `{...}`.
struct Item
{
    enum class Form : uint8_t
    {
        Plain,
        Group,
        Unclosed // a group whose closing brace is missing: it keeps its inner groups and what stands before them
    };
    Form form = Form::Plain;
    bool isNamed = false;
    std::string_view name = {};
    std::string_view inside = {}; // the value, without braces

    // A group that was cut off gives no text, so half a value isn't taken for a whole one.
    std::string_view Text() const { return form == Form::Unclosed ? std::string_view() : inside; }
};

/// The items of one group, on a stack that they share with those of the groups around it.
class Items
{
public:
    // Groups must end in the reverse order of their beginning, as the destructor cuts the stack
    // back to `start`. A plain item has nothing to split, so a list read from `5` is empty.
    Items(std::vector<Item>& stack, const Item& group) : stack(stack), start(stack.size()), next(start)
    {
        if (group.form != Item::Form::Plain) Split(group.inside, group.form == Item::Form::Group);
    }
    ~Items() { stack.resize(start); }
    Items(const Items&) = delete;

    // Right only while no inner group is open, since its items lie on top of these.
    size_t Count() const { return stack.size() - start; }

    /// The item of a name, or an empty one. In a group without any name: the next item, whatever the name.
    Item Take(std::string_view name)
    {
        if (!hasNames) return TakeNext();
        for (size_t i = 0; i < Count(); ++i) // the next one first: names mostly come in the order of the members
        {
            // Goes round once from `next`: with 4 items and the next one being the last, it tries
            // 3, 0, 1, 2.
            const size_t at = next + i < stack.size() ? next + i : next + i - Count();
            if (!stack[at].isNamed || stack[at].name != name) continue;
            next = at + 1;
            return stack[at];
        }
        return {};
    }
    /// Items without a name are known by their number in the group.
    Item Take(size_t number)
    {
        if (!hasNames) return TakeNext();
        if (number < Count() && !stack[start + number].isNamed) return stack[start + number];
        // A list may also name its items by number, as in `{1=b,0=a}`.
        return Take(fmt::format_int(number).c_str());
    }

private:
    // Given as a copy, since inner groups push onto the stack and could leave a reference
    // dangling.
    Item TakeNext() { return next < stack.size() ? stack[next++] : Item(); }

    // For `a=1,b={2,3},c=4`, the brace makes AddPlain add `a` and an empty `b`; `b` then becomes
    // the group with `2,3` inside, and `c=4` is added at the end.
    void Split(std::string_view text, bool isClosed)
    {
        size_t from = 0; // what follows the last group
        for (size_t at = 0; at < text.size(); ++at)
        {
            // Inner groups are skipped whole, so a closing brace met here ends this group itself.
            // What follows it is ignored unless it holds further braces.
            if (text[at] == '}')
            {
                if (text.find_first_of("{}", at + 1) != text.npos)
                    throw std::invalid_argument("more braces close than open");
                isClosed = true;
                text = text.substr(0, at);
            }
            else if (text[at] == '{')
            {
                Item* group = AddPlain(text.substr(from, at - from));
                // AddPlain gives null when nothing precedes the brace, which also keeps text[at -
                // 1] from reading before the start.
                if (!group || text[at - 1] != '=') group = &Add({});
                const size_t end = Closing(text, at);
                group->form = end == text.npos ? Item::Form::Unclosed : Item::Form::Group;
                group->inside = text.substr(at + 1, end == text.npos ? end : end - at - 1);
                if (end == text.npos) return;
                // The comma behind a group belongs to it; left in place, it would make AddPlain
                // add an empty item.
                at = end + 1 < text.size() && text[end + 1] == ',' ? end + 1 : end;
                from = at + 1;
            }
        }
        // In a group that isn't closed, the plain items behind its last inner group are dropped,
        // as the last may be incomplete.
        if (isClosed) AddPlain(text.substr(from));
    }

    static size_t Closing(std::string_view text, size_t at)
    {
        for (int depth = 0; at < text.size(); ++at)
        {
            if (text[at] == '{') ++depth;
            if (text[at] == '}' && --depth == 0) return at;
        }
        return text.npos;
    }

    /// Adds the items between two commas each; gives the last.
    Item* AddPlain(std::string_view text)
    {
        Item* last = nullptr;
        while (!text.empty())
        {
            const std::string_view item = text.substr(0, text.find(','));
            // A comma at the end adds no item, but two in a row do: `1,,2` has three items, the
            // middle one empty.
            text.remove_prefix(std::min(text.size(), item.size() + 1));
            const size_t equals = item.find('=');
            last = &Add(equals == item.npos
                            ? Item{.inside = item}
                            : Item{.isNamed = true, .name = item.substr(0, equals), .inside = item.substr(equals + 1)});
        }
        return last;
    }

    /// An item replaces an earlier one of its name.
    Item& Add(const Item& item)
    {
        // The later value takes the earlier one's place in the order: `{a=1,b=2,a=3}` holds a=3,
        // then b=2. The reference given back is good until the next Add.
        if (item.isNamed && hasNames)
            for (size_t i = start; i < stack.size(); ++i)
                if (stack[i].isNamed && stack[i].name == item.name) return stack[i] = item;
        hasNames |= item.isNamed;
        return stack.emplace_back(item);
    }

    std::vector<Item>& stack;
    const size_t start;
    size_t next;
    bool hasNames = false;
};

class Reader
{
public:
    // A missing item arrives as an empty plain one and is still written: an int becomes 0 and a
    // text empty, whatever they held before.
    void Read(const Item& item, void* value, const TypeInfo& type)
    {
        switch (type.kind)
        {
        case Kind::Int:
            *static_cast<int32_t*>(value) = Parse<int32_t>(item.Text());
            return;
        case Kind::Long:
            *static_cast<int64_t*>(value) = Parse<int64_t>(item.Text());
            return;
        case Kind::Byte:
            *static_cast<uint8_t*>(value) = Parse<uint8_t>(item.Text());
            return;
        case Kind::Float:
            *static_cast<float*>(value) = ParseFloat(item.Text());
            return;
        case Kind::Bool:
            *static_cast<bool*>(value) = ParseBool(item.Text());
            return;
        case Kind::Text:
            *static_cast<std::string*>(value) = item.Text();
            return;
        case Kind::Reference:
            return Read(item, type.renew(value, 1), *type.element);
        case Kind::List:
        {
            Items items(stack, item);
            char* first = type.renew(value, items.Count());
            for (size_t i = 0, count = items.Count(); i < count; ++i)
                Read(items.Take(i), first + i * type.element->size, *type.element);
            return;
        }
        case Kind::Map:
        {
            Items items(stack, item);
            size_t number = 0;
            // Rounded up, so 5 items make 3 entries and the last value is read from an empty item.
            // The shared `number` needs key and value to be read in turn.
            return type.fillMap(
                value, (items.Count() + 1) / 2, [&](void* key) { Read(items.Take(number++), key, *type.key); },
                [&](void* entry) { Read(items.Take(number++), entry, *type.element); });
        }
        case Kind::Object:
        {
            if (!type.members)
            {
                type.renew(value, 1);
                return;
            }
            Items items(stack, item);
            // With names, the order in the text is free and unknown names are passed over; without
            // any, `{1,2}` fills the first two members.
            for (const TypeInfo::Member& member : type.members())
                Read(items.Take(member.name), static_cast<char*>(value) + member.offset, *member.type);
        }
        }
    }

    void ReadRoot(std::string_view text, void* value, const TypeInfo& type)
    {
        // The text as a whole is treated as a group that isn't closed, whose first item is the
        // value. Plain items outside braces are dropped here, so `{a=1}` is read but `a=1` is not.
        Items items(stack, {.form = Item::Form::Unclosed, .inside = text});
        Read(items.Take(size_t{0}), value, type);
    }

private:
    std::vector<Item> stack;
};
} // namespace

std::string StringSerialize::Write(const void* object, const TypeInfo& type)
{
    Writer writer;
    writer.Write({}, object, type);
    return writer.Finish();
}

void StringSerialize::Read(std::string_view text, void* object, const TypeInfo& type)
{
    Reader().ReadRoot(text, object, type);
}

void StringSerialize::ReadValue(std::string_view inside, void* value, const TypeInfo& type)
{
    // Counts as a closed group, so `a=1,b=2` keeps its plain items, unlike in ReadRoot.
    Reader().Read({.form = Item::Form::Group, .inside = inside}, value, type);
}

std::string StringSerialize::WithoutSpaces(std::string text)
{
    // Removes spaces within texts too, but leaves tabs and line ends.
    std::erase(text, ' ');
    return text;
}
