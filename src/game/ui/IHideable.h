// A widget that can be shown and hidden.
#pragma once

namespace game {

class IHideable {
public:
    virtual ~IHideable() = default;
    virtual void Show() = 0;
    virtual void Hide() = 0;
};

}
