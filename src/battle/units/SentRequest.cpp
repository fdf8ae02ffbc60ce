/*
 * Pins a request to the session in use at its creation; a default one counts as lost.
 */
#include "battle/units/SentRequest.h"

#include "net/NetworkComponent.h"

SentRequest::SentRequest(int32_t number) : number(number), line(NetworkComponent::Instance().mFirstSession) {}

bool SentRequest::IsLost() const { return line.expired() || line.lock() != NetworkComponent::Instance().mFirstSession; }
