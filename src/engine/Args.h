#pragma once

#include <any>
#include <cstdint>
#include <initializer_list>
#include <stdexcept>
#include <string>
#include <string_view>
#include <type_traits>
#include <variant>
#include <vector>

/// One value of an event or of a window's opening: a number, a truth value, a text or any object.
/// The kinds are kept apart: an int32 does not read as an int64.
class Arg
{
public:
    Arg() = default;
    Arg(int32_t value) : value(value) {}
    Arg(int64_t value) : value(value) {}
    Arg(float value) : value(value) {}
    Arg(double value) : value(static_cast<float>(value)) {}
    Arg(bool value) : value(value) {}
    Arg(const char* value) : value(std::string(value)) {}
    Arg(std::string_view value) : value(std::string(value)) {}
    Arg(std::string value) : value(std::move(value)) {}
    template <class T>
        requires std::is_enum_v<T>
    Arg(T value) : value(static_cast<int32_t>(value))
    {
    }
    /// Anything else is kept as the object it is: a shared_ptr, a Handle, a callback.
    template <class T>
        requires(!std::is_enum_v<T> && !std::is_arithmetic_v<T> && !std::is_same_v<T, Arg> &&
                 !std::is_convertible_v<T, std::string_view>)
    Arg(T object) : value(std::any(std::move(object)))
    {
    }

    bool IsNone() const { return value.index() == 0; }

    /// The value as T, or none when it is of another kind.
    template <class T>
    const T* As() const
    {
        if constexpr (std::is_same_v<T, int32_t> || std::is_same_v<T, int64_t> || std::is_same_v<T, float> ||
                      std::is_same_v<T, bool> || std::is_same_v<T, std::string>)
            return std::get_if<T>(&value);
        else
        {
            const std::any* object = std::get_if<std::any>(&value);
            return object ? std::any_cast<T>(object) : nullptr;
        }
    }

    /// For logs and the driver.
    std::string Text() const;

private:
    std::variant<std::monostate, int32_t, int64_t, float, bool, std::string, std::any> value;
};

/// The values that travel with an event or open a window.
class Args
{
public:
    Args() = default;
    Args(std::initializer_list<Arg> values) : values(values) {}
    explicit Args(std::vector<Arg> values) : values(std::move(values)) {}

    size_t Count() const { return values.size(); }
    void Add(Arg value) { values.push_back(std::move(value)); }
    auto begin() const { return values.begin(); }
    auto end() const { return values.end(); }
    const Arg& operator[](size_t i) const { return values.at(i); }

    template <class T>
    bool Is(size_t i) const
    {
        return i < values.size() && values[i].As<T>();
    }

    /// Value i as T (an enumeration reads as the int32 it travels as). Throws when it is missing or of another kind.
    template <class T>
    T Get(size_t i) const
    {
        if constexpr (std::is_enum_v<T>)
            return static_cast<T>(Get<int32_t>(i));
        else
        {
            const T* found = i < values.size() ? values[i].As<T>() : nullptr;
            if (!found) throw std::invalid_argument(Refusal(i));
            return *found;
        }
    }

    /// The same, or `fallback` when there is no value i.
    template <class T>
    T Get(size_t i, T fallback) const
    {
        return i < values.size() ? Get<T>(i) : fallback;
    }

private:
    std::string Refusal(size_t i) const;
    std::vector<Arg> values;
};
