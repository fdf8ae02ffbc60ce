/*
 * Fills a message of any type by walking its fields and choosing a value by the C++ type of each.
 * Records are filled by recursion, and all randomness comes from the caller's generator, so a
 * fixed seed repeats the same messages.
 */
#pragma once

#include "protocol/Message.h"

#include <random>

/// Gives each field a value of its own, negative ones too; where `sparse`, every other field keeps its default.
inline void Fill(const MessageType& type, void* message, std::mt19937& random, bool sparse = false)
{
    for (const MessageField& field : type.fields)
    {
        if (sparse && random() % 2) continue;
        VisitField(field, message,
                   [&](auto& value)
                   {
                       using Value = std::decay_t<decltype(value)>;
                       // The shift by 0 to 31 bits spreads the numbers over small and large
                       // magnitudes.
                       const auto number = [&] { return static_cast<int64_t>(random() - (1u << 31)) << random() % 32; };
                       // Bool and float have to be asked for before is_arithmetic_v, which is true
                       // for them as well.
                       if constexpr (std::is_same_v<Value, bool>)
                           value = true;
                       else if constexpr (std::is_same_v<Value, float>)
                           value = static_cast<float>(random() % 1000) / 4 - 99.5f;
                       else if constexpr (std::is_arithmetic_v<Value>)
                           value = static_cast<Value>(number());
                       else if constexpr (std::is_same_v<Value, std::string>)
                           value = "名\n" + std::string(random() % 200, 'a');
                       else if constexpr (std::is_same_v<Value, RecordsOf>)
                       {
                           // In a list of three the middle record is always sparse, so full and
                           // partly empty ones stand side by side.
                           value.resize(field.kind == MessageField::Record ? 1 : 3);
                           for (size_t i = 0; i < value.size(); ++i)
                               Fill(value.Type(), value.Data(i), random, sparse || i == 1);
                       }
                       else if constexpr (std::is_same_v<Value, std::vector<std::string>>)
                           value = {"one", "", "three"};
                       else
                           for (int i = 0; i < 3; ++i)
                               value.push_back(static_cast<typename Value::value_type>(number()));
                   });
    }
}
