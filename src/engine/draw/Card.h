// For the .cpp files that speak with the graphics card.
#pragma once

#include <epoxy/gl.h>

#include <memory>
#include <utility>

namespace engine {

// Something on the card, which goes when its holder goes.
class OnCard {
public:
    enum Kind { None, Texture, Buffer, Arrays, Frame, RenderBuffer, Program };

    OnCard() = default;
    explicit OnCard(Kind kind);  // opens the card when it is the first
    OnCard(OnCard&& other) noexcept { *this = std::move(other); }
    OnCard& operator=(OnCard&& other) noexcept {
        std::swap(kind, other.kind);
        std::swap(id, other.id);
        std::swap(card, other.card);
        return *this;
    }
    ~OnCard();

    explicit operator bool() const { return id != 0; }
    GLuint Id() const { return id; }

private:
    Kind kind = None;
    GLuint id = 0;
    std::weak_ptr<void> card;
};

}
