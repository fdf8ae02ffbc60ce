#include "app/monkey/Nonsense.h"

#include "records/online/CityManage.h"

#include <limits>

namespace
{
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
    if (random() % 10 == 0) return CityManage::Instance().mUserData.uid;
    return numbers[random() % std::size(numbers)];
}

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

void Fill(const MessageType& type, void* message, std::mt19937& random, int depth)
{
    static constexpr size_t counts[] = {0, 1, 1, 2, 5, 60};
    const uint32_t filled = random() % 5; // of four fields
    for (const MessageField& field : type.fields)
    {
        // A refusal would go no further than its error.
        if (std::string_view(field.name) == "error" || random() % 4 >= filled) continue;
        const size_t count = counts[random() % (depth > 1 ? 3 : std::size(counts))];
        VisitField(field, message,
                   [&](auto& value)
                   {
                       using Value = std::decay_t<decltype(value)>;
                       if constexpr (std::is_same_v<Value, bool>)
                           value = random() % 2;
                       else if constexpr (std::is_arithmetic_v<Value>)
                           value = static_cast<Value>(AnyNumber(random));
                       else if constexpr (std::is_same_v<Value, std::string>)
                           value = AnyText(random);
                       else if constexpr (std::is_same_v<Value, RecordsOf>)
                       {
                           value.resize(field.kind == MessageField::Record ? std::min<size_t>(count, 1) : count);
                           for (size_t i = 0; i < value.size(); ++i)
                               Fill(value.Type(), value.Data(i), random, depth + 1);
                       }
                       else if constexpr (std::is_same_v<Value, std::vector<std::string>>)
                           for (size_t i = 0; i < count; ++i) value.push_back(AnyText(random));
                       else
                           for (size_t i = 0; i < count; ++i)
                               value.push_back(static_cast<typename Value::value_type>(AnyNumber(random)));
                   });
    }
}
} // namespace

SharedMessage Nonsense(const MessageType& type, std::mt19937& random)
{
    SharedMessage message(type);
    Fill(type, message.Data(), random, 0);
    return message;
}
