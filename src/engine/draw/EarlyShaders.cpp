#include "engine/draw/EarlyShaders.h"

#include "engine/draw/Screen.h"
#include "engine/draw/TextureCard.h"
#include "engine/program/Window.h"

#include <epoxy/egl.h>

#include <algorithm>
#include <array>
#include <atomic>
#include <bit>
#include <chrono>
#include <condition_variable>
#include <deque>
#include <mutex>
#include <set>
#include <string>
#include <thread>
#include <tuple>
#include <vector>

namespace engine {

namespace {

// Attributes 0 to 8 are recorded. One at a higher place would be missing from the repeated draw.
constexpr GLuint attributeCount = 9;

// Only for state that is a single number: OpenGL would write more than one into a single variable.
GLint Get(GLenum name) {
    GLint value = 0;
    glGetIntegerv(name, &value);
    return value;
}

// All of a draw that the driver's translation depends on.
struct DrawSetUp {
    // The buffer's name serves only to tell which attributes share one; its contents are not
    // copied.
    struct Attribute {
        GLint isOn = 0, size = 4, type = GL_FLOAT, isNormalized = 0, stride = 0, buffer = 0, divisor = 0;
        void* offset = nullptr;
    };
    struct Picture {
        std::string name;
        GLint unit = 0, width = 0, height = 0, format = GL_RGBA8;
        std::array<GLint, 5> look{};
    };
    // `look` has the same order, and MakePictures relies on the smaller filter being at 3.
    static constexpr std::array<GLenum, 5> looks = {GL_TEXTURE_WRAP_S, GL_TEXTURE_WRAP_T, GL_TEXTURE_MAG_FILTER,
                                                    GL_TEXTURE_MIN_FILTER, GL_TEXTURE_COMPARE_MODE};
    static constexpr std::array<GLenum, 4> switches = {GL_BLEND, GL_CULL_FACE, GL_DEPTH_TEST, GL_DEPTH_CLAMP};

    // The program travels as bytes, because the threads' contexts share no names with the main
    // one.
    CompiledProgram compiled;
    std::array<Attribute, attributeCount> attributes;
    std::vector<Picture> pictures;
    std::array<bool, 4> isOn{};
    GLint depthFunction = GL_LEQUAL, frontFace = GL_CW, writesDepth = 1;

    void Learn();
    void DrawNothing(GLuint usedProgram) const;

    GLuint program = 0;  // of the main thread

private:
    void LearnPictures();
    std::vector<GLuint> MakePictures(GLuint usedProgram) const;
    std::vector<GLuint> MakeAttributes() const;
};

// Reads the state as it is now, so it must run in the main context when everything for the draw
// has been set.
void DrawSetUp::Learn() {
    program = GLuint(Get(GL_CURRENT_PROGRAM));
    compiled = CompiledProgram(program);
    for (GLuint i = 0; i < attributeCount; ++i) {
        Attribute& one = attributes[i];
        glGetVertexAttribiv(i, GL_VERTEX_ATTRIB_ARRAY_ENABLED, &one.isOn);
        glGetVertexAttribiv(i, GL_VERTEX_ATTRIB_ARRAY_SIZE, &one.size);
        glGetVertexAttribiv(i, GL_VERTEX_ATTRIB_ARRAY_TYPE, &one.type);
        glGetVertexAttribiv(i, GL_VERTEX_ATTRIB_ARRAY_NORMALIZED, &one.isNormalized);
        glGetVertexAttribiv(i, GL_VERTEX_ATTRIB_ARRAY_STRIDE, &one.stride);
        glGetVertexAttribiv(i, GL_VERTEX_ATTRIB_ARRAY_BUFFER_BINDING, &one.buffer);
        glGetVertexAttribiv(i, GL_VERTEX_ATTRIB_ARRAY_DIVISOR, &one.divisor);
        glGetVertexAttribPointerv(i, GL_VERTEX_ATTRIB_ARRAY_POINTER, &one.offset);
    }
    LearnPictures();
    for (std::size_t i = 0; i < switches.size(); ++i) isOn[i] = glIsEnabled(switches[i]);
    depthFunction = Get(GL_DEPTH_FUNC);
    frontFace = Get(GL_FRONT_FACE);
    writesDepth = Get(GL_DEPTH_WRITEMASK);
}

void DrawSetUp::LearnPictures() {
    GLint count = 0;
    glGetProgramiv(program, GL_ACTIVE_UNIFORMS, &count);
    for (GLint i = 0; i < count; ++i) {
        std::array<char, 100> name{};
        GLint size = 0;
        GLenum type = 0;
        glGetActiveUniform(program, GLuint(i), GLsizei(name.size()), nullptr, &size, &type, name.data());
        // Other uniforms are passed over: only pictures are recorded.
        if (type != GL_SAMPLER_2D && type != GL_SAMPLER_2D_SHADOW) continue;
        Picture picture;
        picture.name = name.data();
        glGetUniformiv(program, glGetUniformLocation(program, name.data()), &picture.unit);
        // A picture can be asked only through the active unit. The unit of the last picture stays
        // active afterwards.
        glActiveTexture(GLenum(GL_TEXTURE0 + picture.unit));
        glGetTexLevelParameteriv(GL_TEXTURE_2D, 0, GL_TEXTURE_WIDTH, &picture.width);
        glGetTexLevelParameteriv(GL_TEXTURE_2D, 0, GL_TEXTURE_HEIGHT, &picture.height);
        glGetTexLevelParameteriv(GL_TEXTURE_2D, 0, GL_TEXTURE_INTERNAL_FORMAT, &picture.format);
        for (std::size_t j = 0; j < looks.size(); ++j) glGetTexParameteriv(GL_TEXTURE_2D, looks[j], &picture.look[j]);
        pictures.push_back(picture);
    }
}

std::vector<GLuint> DrawSetUp::MakePictures(GLuint usedProgram) const {
    std::vector<GLuint> made;
    for (const Picture& picture : pictures) {
        // The driver tells apart only whether sides are powers of two, and one pixel from many.
        const auto small = [](GLint side) { return side < 4 ? side : std::has_single_bit(unsigned(side)) ? 4 : 5; };
        // Whatever is not GL_RGBA8 is taken for depth, and the upload's format must fit that even
        // though no pixels are given.
        const bool isDepth = picture.format != GL_RGBA8;
        GLuint texture = 0;
        glGenTextures(1, &texture);
        made.push_back(texture);
        glActiveTexture(GLenum(GL_TEXTURE0 + picture.unit));
        glBindTexture(GL_TEXTURE_2D, texture);
        for (std::size_t i = 0; i < looks.size(); ++i) glTexParameteri(GL_TEXTURE_2D, looks[i], picture.look[i]);
        glTexImage2D(GL_TEXTURE_2D, 0, picture.format, small(picture.width), small(picture.height), 0,
                     isDepth ? GL_DEPTH_COMPONENT : GL_RGBA, isDepth ? GL_UNSIGNED_INT : GL_UNSIGNED_BYTE, nullptr);
        // A filter that reads smaller levels needs them to exist, or the texture counts as
        // incomplete.
        if (picture.look[3] != GL_LINEAR) glGenerateMipmap(GL_TEXTURE_2D);
        // A program loaded from bytes does not bring its units along. This sets the program in
        // use, so glUseProgram must have come first.
        glUniform1i(glGetUniformLocation(usedProgram, picture.name.c_str()), picture.unit);
    }
    return made;
}

std::vector<GLuint> DrawSetUp::MakeAttributes() const {
    std::vector<GLuint> made;
    std::vector<std::pair<GLint, GLuint>> buffers;  // theirs, and the empty one that stands for it
    for (GLuint i = 0; i < attributeCount; ++i) {
        const Attribute& one = attributes[i];
        if (!one.isOn) continue;
        auto known = std::find_if(buffers.begin(), buffers.end(), [&](auto& pair) { return pair.first == one.buffer; });
        if (known == buffers.end()) {
            std::size_t end = 0;
            for (const Attribute& other : attributes)
                if (other.buffer == one.buffer) end = std::max(end, std::size_t(other.offset) + 4096);
            // Inserting may move the list, so the iterator is taken anew from its result.
            known = buffers.insert(known, {one.buffer, 0});
            glGenBuffers(1, &known->second);
            made.push_back(known->second);
            glBindBuffer(GL_ARRAY_BUFFER, known->second);
            glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(end), nullptr, GL_STATIC_DRAW);
        }
        // glVertexAttribPointer remembers the buffer that is bound at that moment, so this must
        // come directly before it, also for a buffer met earlier.
        glBindBuffer(GL_ARRAY_BUFFER, known->second);
        glEnableVertexAttribArray(i);
        glVertexAttribPointer(i, one.size, GLenum(one.type), GLboolean(one.isNormalized), one.stride, one.offset);
        glVertexAttribDivisor(i, GLuint(one.divisor));
    }
    return made;
}

// The same draw, of a triangle without size.
void DrawSetUp::DrawNothing(GLuint usedProgram) const {
    glUseProgram(usedProgram);
    // A vertex array of its own keeps those of the meshes unchanged when this runs in the main
    // context.
    GLuint arrays = 0;
    glGenVertexArrays(1, &arrays);
    glBindVertexArray(arrays);
    const std::vector<GLuint> textures = MakePictures(usedProgram), buffers = MakeAttributes();
    for (std::size_t i = 0; i < switches.size(); ++i) (isOn[i] ? glEnable : glDisable)(switches[i]);
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    glDepthFunc(GLenum(depthFunction));
    glFrontFace(GLenum(frontFace));
    glDepthMask(GLboolean(writesDepth));
    glDrawArrays(GL_TRIANGLES, 0, 3);
    // Of the switches only this one is put back. The others stay as the recorded draw had them, so
    // later draws must set their own.
    glDisable(GL_DEPTH_CLAMP);
    glDeleteVertexArrays(1, &arrays);
    // Deleting a bound texture leaves its unit empty, so in the main context later draws have to
    // bind their pictures again.
    glDeleteTextures(GLsizei(textures.size()), textures.data());
    glDeleteBuffers(GLsizei(buffers.size()), buffers.data());
}

// A card without a window, for the thread that makes it, with a target like the cameras'.
class OwnCard {
public:
    // Each step that fails returns with isThere still false. The thread then passes its draws on
    // undone, and the translating falls to the main thread.
    OwnCard() {
        if (!epoxy_has_egl() || !epoxy_has_egl_extension(nullptr, "EGL_MESA_platform_surfaceless")) return;
        display = eglGetPlatformDisplayEXT(EGL_PLATFORM_SURFACELESS_MESA, nullptr, nullptr);
        if (!display || !eglInitialize(display, nullptr, nullptr) || !eglBindAPI(EGL_OPENGL_API)) return;
        const EGLint wanted[] = {EGL_RENDERABLE_TYPE, EGL_OPENGL_BIT, EGL_SURFACE_TYPE, EGL_PBUFFER_BIT, EGL_NONE};
        const EGLint version[] = {EGL_CONTEXT_MAJOR_VERSION, 3, EGL_CONTEXT_MINOR_VERSION, 3, EGL_NONE};
        EGLConfig config = nullptr;
        EGLint count = 0;
        if (!eglChooseConfig(display, wanted, &config, 1, &count) || count == 0) return;
        // No context is given to share with, so programs, textures and buffers of the main thread
        // are unknown here.
        context = eglCreateContext(display, config, nullptr, version);
        if (!context || !eglMakeCurrent(display, nullptr, nullptr, context)) return;
        MakeTarget();
        isThere = true;
    }
    ~OwnCard() {
        if (!context) return;
        // A context must be let go before it can end at once, and only the thread that made it
        // current can do so. The display is not closed, because EGL gives the same one to all
        // threads that ask for it.
        eglMakeCurrent(display, nullptr, nullptr, nullptr);
        eglDestroyContext(display, context);
    }
    OwnCard(const OwnCard&) = delete;
    OwnCard& operator=(const OwnCard&) = delete;

    bool isThere = false;

private:
    // The names are not kept, as these objects last as long as the context and go with it.
    static void MakeTarget() {
        constexpr int size = 16;
        GLuint frame = 0, colour = 0, depth = 0;
        glGenFramebuffers(1, &frame);
        glBindFramebuffer(GL_FRAMEBUFFER, frame);
        glGenTextures(1, &colour);
        glBindTexture(GL_TEXTURE_2D, colour);
        // The usual filter reads smaller levels, which this texture does not have.
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
        glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, size, size, 0, GL_RGBA, GL_UNSIGNED_BYTE, nullptr);
        glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, colour, 0);
        glGenRenderbuffers(1, &depth);
        glBindRenderbuffer(GL_RENDERBUFFER, depth);
        glRenderbufferStorage(GL_RENDERBUFFER, GL_DEPTH_COMPONENT24, size, size);
        glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_RENDERBUFFER, depth);
        glViewport(0, 0, size, size);
    }

    EGLDisplay display = nullptr;
    EGLContext context = nullptr;
};

}

CompiledProgram::CompiledProgram(GLuint program) {
    GLint length = 0;
    // The first length is an upper bound for the buffer; the driver then tells how much it wrote,
    // and the bytes are cut to that.
    glGetProgramiv(program, GL_PROGRAM_BINARY_LENGTH, &length);
    bytes.resize(std::size_t(length));
    glGetProgramBinary(program, length, &length, &format, bytes.data());
    bytes.resize(std::size_t(length));
}

void CompiledProgram::LoadInto(GLuint program) const {
    // Without bytes the program stays empty, and nothing is reported.
    if (!bytes.empty()) glProgramBinary(program, format, bytes.data(), GLsizei(bytes.size()));
}

struct EarlyShaders::Parts {
    using Clock = std::chrono::steady_clock;
    using Key = std::tuple<GLint, bool, bool, GLint>;  // a program and how it is drawn
    struct Draw {
        Key key;
        DrawSetUp setUp;
        Clock::time_point kept;  // by then the driver has written to the disk what it made
    };

    // Guards the queues, the sets, isEnding and atWork. The list of threads is touched only by the
    // owner's side, not by the threads.
    std::mutex mutex;
    std::condition_variable hasWork;
    // The main thread fills `waiting` and the workers empty it; with `translated` it is the other
    // way round.
    std::deque<Draw> waiting, translated;
    // A key enters `begun` when it is first asked for and `ready` at the end, so `ready` is always
    // part of `begun`.
    std::set<Key> begun, ready;
    bool isEnding = false;
    std::size_t atWork = 0;
    std::vector<std::thread> threads;

    void Work() {
        constexpr std::chrono::seconds longestRest{5};  // then it gives back what its card holds
        // Made before the lock is taken, so a slow start holds up nobody. It is also destroyed
        // after the lock, on this same thread, as its context requires.
        const OwnCard card;
        std::unique_lock lock(mutex);
        // Ends the thread after five seconds without work or when all is ending. Draws that still
        // wait at the end are dropped.
        while (hasWork.wait_for(lock, longestRest, [this] { return isEnding || !waiting.empty(); }) && !isEnding) {
            Draw draw = std::move(waiting.front());
            waiting.pop_front();
            lock.unlock();
            const auto start = Clock::now();
            if (card.isThere) {
                const GLuint program = glCreateProgram();
                draw.setUp.compiled.LoadInto(program);
                draw.setUp.DrawNothing(program);
                // Waits until the driver is done, so that the time taken below covers the whole
                // translation.
                glFinish();
                glDeleteProgram(program);
            }
            const auto end = Clock::now();
            // If it took 300 ms, the main thread waits another 600 ms after the end before using
            // it.
            draw.kept = end + 2 * (end - start);  // it writes more slowly, too, where there is much to do
            lock.lock();
            translated.push_back(std::move(draw));
        }
        // The loop ends with the lock held, so Begin sees either a thread that will still take
        // work or a count that lets it start a new one.
        --atWork;
    }

    void Begin(const Key& key) {
        // One to six threads: 16 cores give 6, 4 give 2, and an unknown number, reported as 0,
        // gives 1. The caller must hold the mutex.
        const std::size_t most = std::clamp(std::thread::hardware_concurrency(), 3u, 8u) - 2;
        Draw draw{.key = key, .setUp = {}, .kept = {}};
        draw.setUp.Learn();
        waiting.push_back(std::move(draw));
        if (atWork < most) {
            ++atWork;
            // A thread that has ended stays in the list until the destructor joins it.
            threads.emplace_back([this] { Work(); });
        }
        hasWork.notify_one();
    }
};

EarlyShaders::EarlyShaders() : parts(std::make_unique<Parts>()) {}

EarlyShaders::~EarlyShaders() {
    {
        // Setting the flag under the lock keeps a thread from missing it between its test and its
        // wait. The lock must be free again before joining, or the threads could not finish.
        const std::lock_guard lock(parts->mutex);
        parts->isEnding = true;
    }
    parts->hasWork.notify_all();
    for (std::thread& thread : parts->threads) thread.join();
}

bool EarlyShaders::IsReady() {
    if (!mayLeaveOut || !global<Window>().IsDrawnByProcessor()) return true;
    // Taken from the current state, so the shader and the switches must be set before asking.
    const Parts::Key key(Get(GL_CURRENT_PROGRAM), glIsEnabled(GL_BLEND), glIsEnabled(GL_DEPTH_TEST),
                         Get(GL_DEPTH_FUNC));
    const std::lock_guard lock(parts->mutex);
    if (parts->ready.contains(key)) return true;
    // The insert succeeds only the first time, so a draw is begun once however often it is asked
    // for in the meantime.
    if (parts->begun.insert(key).second) parts->Begin(key);
    return false;
}

void EarlyShaders::TakeTranslated() {
    constexpr std::chrono::milliseconds longest{10};
    const auto start = Parts::Clock::now();
    // The time is looked at between draws only, so a single slow one can go beyond the 10 ms.
    while (Parts::Clock::now() - start < longest) {
        std::unique_lock lock(parts->mutex);
        // Only the front is looked at: one that is not yet on the disk also holds back those
        // behind it.
        if (parts->translated.empty() || start < parts->translated.front().kept) return;
        const Parts::Draw draw = std::move(parts->translated.front());
        parts->translated.pop_front();
        // Drawing may take long, and the threads need the lock to fetch and hand over work.
        lock.unlock();
        if (!target) target = Texture::MakeTarget(16, 16, true, global<Screen>().Samples());
        // The former target is not put back here, so whoever draws next must choose its own.
        target->card->DrawInto();
        // Here the main context's own program is used, not one loaded from bytes, because it is
        // the one the real draws will use.
        draw.setUp.DrawNothing(draw.setUp.program);
        lock.lock();
        parts->ready.insert(draw.key);
    }
}

bool EarlyShaders::AreAllReady() const {
    const std::lock_guard lock(parts->mutex);
    // Comparing sizes is enough because `ready` gets only keys that were begun. It is also true
    // when nothing has been asked for yet.
    return parts->ready.size() == parts->begun.size();
}

}
