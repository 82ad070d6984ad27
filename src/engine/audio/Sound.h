// A sound's file. Its samples are decoded in the background when it is first heard.
#pragma once

#include "engine/core/Resource.h"

namespace engine {

class SoundBuffer;

class Sound : public std::enable_shared_from_this<Sound> {
public:
    static std::shared_ptr<Sound> Load(const std::string& name);  // sounds/<name>.ogg or .wav

    void Prepare();  // decodes it now, so that its first play comes at once

    float length = 0;  // seconds
    int channels = 1, rate = 48000;

    // For the engine: none until it is decoded.
    std::shared_ptr<SoundBuffer> Buffer();

private:
    std::string file;
    std::shared_ptr<SoundBuffer> buffer;
    bool isDecoding = false, isFaulty = false;
};

}
