/*
 * Holds pictures in plain memory until they are needed, and moves them to the graphics card then.
 * Make and Replace only leave pixels in waiting; Card::Use creates the texture, binds it and
 * uploads what waits. For targets the way is reversed: DrawInto binds a frame to draw into, and
 * the next Use first brings its samples together into the texture. Whatever leads to Use or
 * DrawInto, such as Read without waiting bytes, needs a current GL context.
 */
#include "engine/draw/TextureCard.h"
#include "engine/program/Window.h"

#include "engine/core/Assets.h"

#include <algorithm>
#include <cstring>
#include <stdexcept>

namespace engine {

namespace {

// The card counts rows from below.
std::vector<unsigned char> TurnedOver(const Pixels& pixels) {
    // A picture from MakeEmpty has a size but no bytes, so there are no rows to copy.
    if (pixels.bytes.empty()) return {};
    std::vector<unsigned char> turned(pixels.bytes.size());
    const std::size_t row = std::size_t(pixels.width) * 4;
    // Of three rows, 0 goes to 2, 1 stays and 2 goes to 0.
    for (std::size_t y = 0, count = std::size_t(pixels.height); y < count; ++y)
        std::memcpy(&turned[(count - 1 - y) * row], &pixels.bytes[y * row], row);
    return turned;
}

// Goes row by row because the two widths may differ. It checks no bounds itself: ReplacePart has
// done so and has turned away empty parts, for which At would have no byte to point to.
void CopyInto(Pixels& pixels, int x, int y, const Pixels& part) {
    for (int row = 0; row < part.height; ++row)
        std::memcpy(pixels.At(x, y + row), part.At(0, row), std::size_t(part.width) * 4);
}

}

Texture::Texture(std::unique_ptr<Card> card) : card(std::move(card)) {}
Texture::~Texture() = default;

// The png wins when both exist. A faulty file throws with its name put in front and does not fall
// back to the jpg; only when neither can be read is the result empty.
std::shared_ptr<Texture> Texture::Load(const std::string& name) {
    for (const char* ending : {".png", ".jpg"}) {
        const std::string file = "textures/" + name + ending;
        const auto bytes = global<Assets>().Read(file);
        if (!bytes) continue;
        try {
            return Make(ReadPicture(*bytes));
        } catch (const std::exception& error) {
            throw std::runtime_error(file + ": " + error.what());
        }
    }
    return {};
}

std::shared_ptr<Texture> Texture::Make(Pixels pixels) {
    // make_shared can't reach the private constructor.
    const std::shared_ptr<Texture> texture(new Texture(std::make_unique<Card>()));
    texture->Replace(std::move(pixels));
    return texture;
}

// Only the size is set, so the first Use reserves storage without defined content.
std::shared_ptr<Texture> Texture::MakeEmpty(int width, int height) {
    Pixels pixels;
    pixels.width = width;
    pixels.height = height;
    return Make(std::move(pixels));
}

std::shared_ptr<Texture> Texture::MakeTarget(int width, int height, bool hasDepth, int samples) {
    auto card = std::make_unique<Card>();
    // A frame can't be complete with a texture of size 0, so each side is at least 1.
    card->width = std::max(width, 1);
    card->height = std::max(height, 1);
    card->isTarget = true;
    card->hasDepth = hasDepth;
    card->samples = samples;
    return std::shared_ptr<Texture>(new Texture(std::move(card)));
}

int Texture::Width() const { return card->width; }
int Texture::Height() const { return card->height; }

void Texture::Replace(Pixels pixels) {
    if (card->isTarget) throw std::logic_error("a camera's target takes no pixels");
    card->width = pixels.width;
    card->height = pixels.height;
    // Pixels that were still waiting are dropped without ever reaching the card.
    card->waiting = std::move(pixels);
}

void Texture::ReplacePart(int x, int y, const Pixels& pixels) {
    if (x < 0 || y < 0 || x + pixels.width > card->width || y + pixels.height > card->height)
        throw std::out_of_range("the part reaches beyond the texture");
    if (pixels.width == 0 || pixels.height == 0) return;
    // The whole picture is still in memory, so the part goes into it and no GL call is needed.
    if (!card->waiting.bytes.empty()) return CopyInto(card->waiting, x, y, pixels);
    // Creates the storage if need be and leaves the texture bound for the next call.
    card->Use(0, *this);
    // GL wants the lower edge counted from below: in a texture 100 high, a part 10 high at y 20
    // begins at 100 - 20 - 10 = 70.
    glTexSubImage2D(GL_TEXTURE_2D, 0, x, card->height - y - pixels.height, pixels.width, pixels.height, GL_RGBA,
                    GL_UNSIGNED_BYTE, TurnedOver(pixels).data());
    // The smaller copies would otherwise still show the old part.
    if (isShrunk) glGenerateMipmap(GL_TEXTURE_2D);
}

// Waiting bytes are the newest content and come back as they are. Otherwise Use first uploads or
// resolves what is due, and the rows from the card are turned to begin at the top.
Pixels Texture::Read() const {
    if (!card->waiting.bytes.empty()) return card->waiting;
    Pixels pixels(card->width, card->height);
    card->Use(0, *this);
    glPixelStorei(GL_PACK_ALIGNMENT, 1);
    glGetTexImage(GL_TEXTURE_2D, 0, GL_RGBA, GL_UNSIGNED_BYTE, pixels.bytes.data());
    pixels.bytes = TurnedOver(pixels);
    return pixels;
}

void Texture::Card::Use(int unit, const Texture& owner) {
    if (!texture) texture = OnCard(OnCard::Texture);
    glActiveTexture(GLenum(GL_TEXTURE0 + unit));
    glBindTexture(GL_TEXTURE_2D, texture.Id());
    if (isTarget && !frame) MakeTarget();
    if (hasNews) Resolve();
    // Asks for the width and not the bytes, so a texture from MakeEmpty gets its storage too.
    if (waiting.width > 0) Make(owner);
}

// Works on the texture that Use has just bound. The edge and filters are read from the owner here,
// so a later change to them waits for the next Replace.
void Texture::Card::Make(const Texture& owner) {
    const GLint edge = owner.repeats ? GL_REPEAT : GL_CLAMP_TO_EDGE;
    // A look at two copies costs the processor twice as much.
    const GLint shrunk = global<Window>().IsDrawnByProcessor() ? GL_LINEAR_MIPMAP_NEAREST : GL_LINEAR_MIPMAP_LINEAR;
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, edge);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, edge);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, owner.isShrunk ? shrunk : GL_LINEAR);
    const auto bytes = TurnedOver(waiting);
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, width, height, 0, GL_RGBA, GL_UNSIGNED_BYTE,
                 bytes.empty() ? nullptr : bytes.data());
    if (owner.isShrunk) glGenerateMipmap(GL_TEXTURE_2D);
    // Sets the width back to 0, so the next Use doesn't upload again.
    waiting = {};
}

void Texture::Card::MakeTarget() {
    if (!texture) texture = OnCard(OnCard::Texture);
    // DrawInto can come here before any Use has bound the texture.
    glBindTexture(GL_TEXTURE_2D, texture.Id());
    for (const auto& [name, value] : {std::pair{GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE},
                                      {GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE},
                                      {GL_TEXTURE_MAG_FILTER, GL_LINEAR},
                                      {GL_TEXTURE_MIN_FILTER, GL_LINEAR}})
        glTexParameteri(GL_TEXTURE_2D, GLenum(name), value);
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, width, height, 0, GL_RGBA, GL_UNSIGNED_BYTE, nullptr);
    // Use may be called in the middle of drawing into another frame, which must be bound again
    // afterwards.
    GLint before = 0;
    glGetIntegerv(GL_DRAW_FRAMEBUFFER_BINDING, &before);
    frame = OnCard(OnCard::Frame);
    glBindFramebuffer(GL_FRAMEBUFFER, frame.Id());
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, texture.Id(), 0);
    // With several samples the depth belongs to the other frame, made by MakeManySamples.
    if (hasDepth && samples == 1) AddBuffer(depth, GL_DEPTH_COMPONENT24, GL_DEPTH_ATTACHMENT);
    glClearColor(0, 0, 0, 0);
    // glClear leaves the depth alone while writing to it is switched off.
    glDepthMask(GL_TRUE);
    glClear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT);
    glBindFramebuffer(GL_FRAMEBUFFER, GLuint(before));
}

// Leaves its new frame bound; DrawInto, the caller, binds the right one straight after.
void Texture::Card::MakeManySamples() {
    many = OnCard(OnCard::Frame);
    glBindFramebuffer(GL_FRAMEBUFFER, many.Id());
    AddBuffer(manyColours, GL_RGBA8, GL_COLOR_ATTACHMENT0);
    AddBuffer(depth, GL_DEPTH_COMPONENT24, GL_DEPTH_ATTACHMENT);
    glClearColor(0, 0, 0, 0);
    glDepthMask(GL_TRUE);
    glClear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT);
}

void Texture::Card::AddBuffer(OnCard& buffer, GLenum format, GLenum place) {
    buffer = OnCard(OnCard::RenderBuffer);
    glBindRenderbuffer(GL_RENDERBUFFER, buffer.Id());
    // AddBuffer expects its frame to be bound. A count of 0 asks for plain storage, so samples of
    // 1 become 0 and 4 stay 4.
    glRenderbufferStorageMultisample(GL_RENDERBUFFER, samples > 1 ? samples : 0, format, width, height);
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, place, GL_RENDERBUFFER, buffer.Id());
}

void Texture::Card::Resolve() {
    GLint before = 0;
    glGetIntegerv(GL_DRAW_FRAMEBUFFER_BINDING, &before);
    glBindFramebuffer(GL_READ_FRAMEBUFFER, many.Id());
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, frame.Id());
    // Copying from many samples to one merges them, which GL allows only between areas of equal
    // size.
    glBlitFramebuffer(0, 0, width, height, 0, 0, width, height, GL_COLOR_BUFFER_BIT, GL_NEAREST);
    glBindFramebuffer(GL_FRAMEBUFFER, GLuint(before));
    hasNews = false;
}

void Texture::Card::DrawInto() {
    // Set before anything is drawn, so that the next Use resolves. A target without depth is drawn
    // straight into its texture, whatever its samples.
    hasNews = hasDepth && samples > 1;
    if (!frame) MakeTarget();
    if (hasNews && !many) MakeManySamples();
    glBindFramebuffer(GL_FRAMEBUFFER, (hasNews ? many : frame).Id());
    glViewport(0, 0, width, height);
}

const Resource<Texture>& FitTarget(Resource<Texture>& target, int width, int height, bool hasDepth, int samples) {
    // A new target starts cleared, so the old picture is lost when the size or the samples change.
    if (!target || target->Width() != width || target->Height() != height || target->card->samples != samples)
        target = Texture::MakeTarget(width, height, hasDepth, samples);
    return target;
}

}
