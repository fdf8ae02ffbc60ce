/*
 * Fills protocol messages with extreme or misplaced values. Nonsense builds a new message, in
 * which Fill draws how densely to fill it and FillField writes each chosen field according to its
 * C++ type, going back to Fill for records within records. Spoil instead takes a sound message and
 * overwrites a few places, so that the rest stays believable. All choices come from the caller's
 * generator, so the same state of it and of the player gives the same values.
 */
#include "app/monkey/Nonsense.h"

#include "records/online/CityManage.h"

#include <limits>

namespace
{
// Callers cast the result to the field's type, so a narrow field gets what is left of it: the
// largest int64_t becomes -1 in an int32_t.
int64_t AnyNumber(std::mt19937& random)
{
    static constexpr int64_t numbers[] = {0,
                                          1,
                                          2,
                                          3,
                                          7,
                                          20,
                                          -1,
                                          100,
                                          101,
                                          1000,
                                          6001,
                                          10009,
                                          16013,
                                          20001,
                                          1 << 24,
                                          std::numeric_limits<int32_t>::max(),
                                          std::numeric_limits<int32_t>::min(),
                                          std::numeric_limits<int64_t>::max(),
                                          std::numeric_limits<int64_t>::min()};
    // One time in ten the number is the id of the player as he is now, which passes as valid where
    // an id of somebody else belongs.
    if (random() % 10 == 0) return CityManage::Instance().mUserData.uid;
    return numbers[random() % std::size(numbers)];
}

// The texts aim at different readers: empty, digits, separators, a number too big for 64 bits,
// placeholders with unmatched tags, JSON, a path, and sheer length.
std::string AnyText(std::mt19937& random)
{
    static const std::string texts[] = {"",
                                        "王安",
                                        "12",
                                        "1,2;3|4#5",
                                        "-99999999999999999999",
                                        "{0}<color=#ff0000>{9}</size>",
                                        "{\"a\":[1,{}]}",
                                        "../../etc",
                                        std::string(20'000, 'w')};
    return texts[random() % std::size(texts)];
}

// Declared ahead because FillField and Fill call each other.
void Fill(const MessageType& type, void* message, std::mt19937& random, int depth);

void FillField(const MessageField& field, void* message, std::mt19937& random, int depth)
{
    static constexpr size_t counts[] = {0, 1, 1, 2, 5, 60};
    // Below the second level only the first three counts are open, so a list there has at most one
    // element. Without that, lists of 60 within lists of 60 would multiply at each level.
    const size_t count = counts[random() % (depth > 1 ? 3 : std::size(counts))];
    VisitField(field, message,
               [&](auto& value)
               {
                   using Value = std::decay_t<decltype(value)>;
                   // bool has to be tested first, since it is an arithmetic type as well and would
                   // otherwise be filled from AnyNumber.
                   if constexpr (std::is_same_v<Value, bool>)
                       value = random() % 2;
                   else if constexpr (std::is_arithmetic_v<Value>)
                       value = static_cast<Value>(AnyNumber(random));
                   else if constexpr (std::is_same_v<Value, std::string>)
                       value = AnyText(random);
                   else if constexpr (std::is_same_v<Value, RecordsOf>)
                   {
                       // A single record is held as a list of none or one, so a count of 60
                       // becomes 1 and a count of 0 leaves it out.
                       value.resize(field.kind == MessageField::Record ? std::min<size_t>(count, 1) : count);
                       for (size_t i = 0; i < value.size(); ++i) Fill(value.Type(), value.Data(i), random, depth + 1);
                   }
                   else
                   {
                       value.resize(count);
                       for (auto& each : value)
                           if constexpr (std::is_same_v<Value, std::vector<std::string>>)
                               each = AnyText(random);
                           else
                               each = static_cast<typename Value::value_type>(AnyNumber(random));
                   }
               });
}

/// A refusal would go no further than its error.
bool IsError(const MessageField& field) { return std::string_view(field.name) == "error"; }

void Fill(const MessageType& type, void* message, std::mt19937& random, int depth)
{
    // Drawn once for the whole message: 0 leaves it blank, 3 fills about three fields in four, and
    // 4 fills each one but the error.
    const uint32_t filled = random() % 5; // of four fields
    for (const MessageField& field : type.fields)
        if (!IsError(field) && random() % 4 < filled) FillField(field, message, random, depth);
}

void SpoilOne(const MessageType& type, void* message, std::mt19937& random)
{
    // Without fields the remainder below would divide by zero.
    if (type.fields.empty()) return;
    const MessageField& field = type.fields[random() % type.fields.size()];
    // Seven times in eight it goes down into one of the records that the field holds, so that deep
    // values are spoilt too. Otherwise, or when there are no records, the field as a whole is
    // replaced.
    if (field.holder && random() % 8 != 0)
    {
        const RecordsOf records(field, message);
        if (records.size() > 0) return SpoilOne(records.Type(), records.Data(random() % records.size()), random);
    }
    // Depth 1 still allows long lists in this field, but holds the lists inside its records to one
    // element. When the error field was drawn, nothing changes.
    if (!IsError(field)) FillField(field, message, random, 1);
}
} // namespace

SharedMessage Nonsense(const MessageType& type, std::mt19937& random)
{
    SharedMessage message(type);
    Fill(type, message.Data(), random, 0);
    return message;
}

// Changes the message in place although the reference is const, so a caller who needs the sound
// one must keep another copy.
void Spoil(const SharedMessage& message, std::mt19937& random)
{
    // One to three rounds. They may hit the same field twice, so fewer fields than rounds can
    // change.
    for (uint32_t left = 1 + random() % 3; left > 0; --left) SpoilOne(message.Type(), message.Data(), random);
}
