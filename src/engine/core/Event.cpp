/*
 * Compares callbacks and keeps an event's handlers in a list that others may hold too. Adding and
 * removing both go through OwnList, which copies a shared list first, so that other holders keep
 * theirs unchanged, and drops handlers that can no longer be raised.
 */
#include "engine/core/Event.h"

#include <algorithm>

namespace engine {

AnyCallback::Body::Body(Keeper owner) : owner(std::move(owner)) {}
AnyCallback::Body::~Body() = default;
bool AnyCallback::Body::Equals(const Body&) const { return false; }

AnyCallback::AnyCallback(const Body* made) : body(made), memory(made->owner.HoldTarget()) {}

Keeper AnyCallback::GetKeeper() const { return body ? body->owner : Keeper(); }

bool AnyCallback::Equals(const AnyCallback& other) const {
    if (body == other.body) return true;
    if (!body || !other.body) return false;
    const Body &mine = *body, &theirs = *other.body;
    // The types are compared first, so that an override of Equals meets only bodies of its own
    // type.
    return typeid(mine) == typeid(theirs) && mine.Equals(theirs);
}

void AnyEvent::AddHandler(AnyCallback handler) {
    handler.LetGo();
    OwnList().push_back(std::move(handler));
}

void AnyEvent::RemoveHandler(const AnyCallback& handler) {
    List& all = OwnList();
    const auto found =
        std::find_if(all.rbegin(), all.rend(), [&](const AnyCallback& other) { return other.Equals(handler); });
    // Of equal handlers the one added last goes. base() stands one behind the element of a reverse
    // iterator, hence the next.
    if (found != all.rend()) all.erase(std::next(found).base());
}

AnyEvent::List& AnyEvent::OwnList() {
    if (!handlers) handlers = std::make_shared<List>();
    else if (handlers.use_count() > 1) handlers = std::make_shared<List>(*handlers);
    std::erase_if(*handlers, [](const AnyCallback& handler) { return !handler.CanBeRaised(); });
    return *handlers;
}

}
