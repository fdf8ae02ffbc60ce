#pragma once

/// The services of stores, payment apps, advert networks and the cloud are not on every machine. What takes their place
/// answers as the setting platform.services says.
namespace StandIn
{
enum Answer
{
    Succeeds,
    Refuses,
    Silent // never answers
};
/// Throws when the setting is none of them.
Answer Get();
} // namespace StandIn
