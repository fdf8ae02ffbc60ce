/*
 * Keeps two maps by type name, one to the type and one to the handler; a reply's name leads to its
 * type or a new message, and GoAction passes the filled message to the handler.
 */
#include "net/dispatch/StringTypeComponent.h"

#include "framework/Debuge.h"
#include "protocol/Dump.h"

#include <fmt/format.h>

void StringTypeComponent::Register(const MessageType& type, Handler handler)
{
    const std::string name(type.name);
    if (!opcodeTypes.emplace(name, &type).second) Debuge::LogError(name + "已经注册过了");
    // After Init the name still has its type, so the line above logs, yet the handler is taken
    // here.
    if (mEventDict.emplace(name, std::move(handler)).second) return;
    Debuge::LogError(name + "已经注册过了");
    Debuge::LogError(name + "已经注册过了方法");
}

const MessageType* StringTypeComponent::GetType(const std::string& name) const
{
    const auto found = opcodeTypes.find(name);
    if (found != opcodeTypes.end()) return found->second;
    Debuge::Log(fmt::format("<color=red>协议头={}不存在</color>", name));
    return nullptr;
}

SharedMessage StringTypeComponent::GetInstance(const std::string& name) const
{
    // A name with a handler has a type too, because Register enters the type first and Init clears
    // handlers only. So at() does not throw.
    if (mEventDict.contains(name)) return SharedMessage(*opcodeTypes.at(name));
    Debuge::Log("找不到协议头=" + name);
    return {};
}

void StringTypeComponent::GoAction(const std::string& name, MessageRef response) const
{
    const auto found = mEventDict.find(name);
    if (found != mEventDict.end()) return found->second(response);
    Debuge::Log(fmt::format("</color=red>没有找到协议头={}  协议类型为={}</color>", name, DumpAsString(response)));
}

void StringTypeComponent::Init() { mEventDict.clear(); }
