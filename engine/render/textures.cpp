#include "engine/render/textures.h"
#include <algorithm>
#include <bit>
#include <epoxy/gl.h>

namespace {
constexpr int WorkUnit = 15; // for what is being made, so that no bound texture is lost

GLuint NewTexture(GLenum kind, bool repeats, bool smooth, bool blurs) {
    GLuint id = 0;
    glGenTextures(1, &id);
    glActiveTexture(GL_TEXTURE0 + WorkUnit);
    glBindTexture(kind, id);
    const GLint wrap = repeats ? GL_REPEAT : GL_CLAMP_TO_EDGE, near = smooth ? GL_LINEAR : GL_NEAREST;
    glTexParameteri(kind, GL_TEXTURE_MIN_FILTER, blurs ? GL_LINEAR_MIPMAP_LINEAR : near);
    glTexParameteri(kind, GL_TEXTURE_MAG_FILTER, near);
    glTexParameteri(kind, GL_TEXTURE_WRAP_S, wrap);
    glTexParameteri(kind, GL_TEXTURE_WRAP_T, wrap);
    return id;
}

struct Size {
    int width, height;
    Size Half() const { return {std::max(1, width / 2), std::max(1, height / 2)}; }
    int Levels() const {
        return static_cast<int>(std::bit_width(static_cast<unsigned>(std::max(width, height))));
    }
};

// The mean of four pixels each.
std::vector<Texture::Pixel> Halved(const std::vector<Texture::Pixel>& whole, Size size) {
    const Size half = size.Half();
    std::vector<Texture::Pixel> smaller(static_cast<std::size_t>(half.width * half.height));
    const int right = size.width > 1, up = size.height > 1 ? size.width : 0;
    for (int y = 0; y < half.height; ++y)
        for (int x = 0; x < half.width; ++x) {
            const Texture::Pixel* first = &whole[static_cast<std::size_t>(2 * (y * size.width + x))];
            Texture::Pixel& mean = smaller[static_cast<std::size_t>(y * half.width + x)];
            for (int part = 0; part < 4; ++part)
                mean[part] = static_cast<std::uint8_t>(
                    (first[0][part] + first[right][part] + first[up][part] + first[up + right][part] + 2) /
                    4);
        }
    return smaller;
}

// Calls `put` for a picture and, if wanted, its smaller copies down to one pixel. A driver that draws by the
// processor takes much longer to make them than it takes here.
template <class Put> void EachLevel(const Texture& texture, bool copies, Put&& put) {
    Size size{texture.Width(), texture.Height()};
    put(0, size, texture.Pixels().data());
    std::vector<Texture::Pixel> smaller;
    for (int level = 1, count = copies ? size.Levels() : 1; level < count; ++level) {
        smaller = Halved(level > 1 ? smaller : texture.Pixels(), size);
        size = size.Half();
        put(level, size, smaller.data());
    }
}

void Take(GLuint id, const Texture& texture) {
    glActiveTexture(GL_TEXTURE0 + WorkUnit);
    glBindTexture(GL_TEXTURE_2D, id);
    EachLevel(texture, texture.blurs, [](int level, Size size, const Texture::Pixel* pixels) {
        glTexImage2D(GL_TEXTURE_2D, level, GL_RGBA8, size.width, size.height, 0, GL_RGBA, GL_UNSIGNED_BYTE,
                     pixels);
    });
}

void Pass(Texture& texture) {
    if (texture.passes)
        std::vector<Texture::Pixel>().swap(texture.Pixels());
}

// Room for layers and their smaller copies.
void MakeRoom(Size size, int layers, GLenum format = GL_RGBA8) {
    if (!epoxy_is_desktop_gl() || epoxy_has_gl_extension("GL_ARB_texture_storage")) // all at once
        return glTexStorage3D(GL_TEXTURE_2D_ARRAY, size.Levels(), format, size.width, size.height, layers);
    for (int level = 0, count = size.Levels(); level < count; ++level, size = size.Half())
        glTexImage3D(GL_TEXTURE_2D_ARRAY, level, static_cast<GLint>(format), size.width, size.height, layers,
                     0, GL_RGBA, GL_UNSIGNED_BYTE, nullptr);
}

void FillLayer(int layer, Texture& texture) {
    if (texture.Pixels().empty())
        return; // another renderer has them
    EachLevel(texture, true, [layer](int level, Size size, const Texture::Pixel* pixels) {
        glTexSubImage3D(GL_TEXTURE_2D_ARRAY, level, 0, 0, layer, size.width, size.height, 1, GL_RGBA,
                        GL_UNSIGNED_BYTE, pixels);
    });
    Pass(texture);
}
} // namespace

Textures::Textures() {
    white = NewTexture(GL_TEXTURE_2D, false, false, false);
    const Texture pixel(1, 1, Texture::Pixel(255));
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, 1, 1, 0, GL_RGBA, GL_UNSIGNED_BYTE, pixel.Pixels().data());
}

Textures::~Textures() {
    glDeleteTextures(1, &white);
    for (auto& [texture, one] : held)
        glDeleteTextures(1, &one.id);
    for (const HeldArray& array : arrays)
        glDeleteTextures(1, &array.id);
}

// An address can be given to another texture; then the one that was there is gone.
Textures::Held& Textures::Find(Texture& texture) {
    Held& one = held[&texture];
    if (one.owner.expired()) {
        glDeleteTextures(1, &one.id);
        one = {texture.weak_from_this(), 0, 0, nullptr};
    }
    return one;
}

unsigned Textures::Fresh(Texture* texture) {
    if (!texture)
        return white;
    Held& one = Find(*texture);
    if (texture->Drawn())
        return one.target ? one.target->Colour() : white;
    if (!one.id)
        one.id = NewTexture(GL_TEXTURE_2D, texture->repeats, texture->smooth, texture->blurs);
    if (one.version != texture->Version() && !texture->Pixels().empty()) {
        Take(one.id, *texture);
        Pass(*texture);
    }
    one.version = texture->Version();
    return one.id;
}

void Textures::Bind(int unit, Texture* texture) {
    const GLuint id = Fresh(texture);
    glActiveTexture(GL_TEXTURE0 + static_cast<GLenum>(unit));
    glBindTexture(GL_TEXTURE_2D, id);
}

const Target& Textures::TargetFor(Texture& texture) {
    Held& one = Find(texture);
    if (!one.target || one.target->Width() != texture.Width() || one.target->Height() != texture.Height())
        one.target = std::make_unique<Target>(Target::Kind::Colour, texture.Width(), texture.Height(), 0,
                                              texture.smooth);
    return *one.target;
}

void Textures::Forget() {
    std::erase_if(held, [](auto& entry) {
        if (!entry.second.owner.expired())
            return false;
        glDeleteTextures(1, &entry.second.id);
        return true;
    });
}

unsigned Textures::ArrayOf(const std::vector<std::shared_ptr<Texture>>& layers) {
    for (const HeldArray& array : arrays)
        if (array.layers == layers)
            return array.id;
    const GLuint id = NewTexture(GL_TEXTURE_2D_ARRAY, layers.at(0)->repeats, true, true);
    MakeRoom({layers[0]->Width(), layers[0]->Height()}, static_cast<int>(layers.size()));
    for (std::size_t i = 0; i < layers.size(); ++i)
        FillLayer(static_cast<int>(i), *layers[i]);
    arrays.push_back({layers, id});
    return id;
}

Skins::~Skins() {
    glDeleteTextures(1, &id);
}

// The old layers are copied on the graphics card: their pixels are nowhere else any more.
void Skins::Grow(int layers) {
    const GLuint old = id;
    id = NewTexture(GL_TEXTURE_2D_ARRAY, false, true, true);
    // Half the memory, and on painted cars nobody sees the difference.
    const bool lean = epoxy_is_desktop_gl() && epoxy_has_gl_extension("GL_ARB_ES2_compatibility");
    MakeRoom({Across, Across}, layers, lean ? GL_RGB565 : GL_RGBA8);
    GLint before = 0;
    glGetIntegerv(GL_READ_FRAMEBUFFER_BINDING, &before);
    GLuint frame = 0;
    glGenFramebuffers(1, &frame);
    glBindFramebuffer(GL_READ_FRAMEBUFFER, frame);
    for (int layer = 0; layer < room; ++layer)
        for (int level = 0, size = Across; size > 0; ++level, size /= 2) {
            glFramebufferTextureLayer(GL_READ_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, old, level, layer);
            glCopyTexSubImage3D(GL_TEXTURE_2D_ARRAY, level, 0, 0, layer, 0, 0, size, size);
        }
    glBindFramebuffer(GL_READ_FRAMEBUFFER, static_cast<GLuint>(before));
    glDeleteFramebuffers(1, &frame);
    glDeleteTextures(1, &old);
    room = layers;
}

int Skins::Layer(Texture& texture, bool field) {
    for (std::size_t i = 0; i < layers.size(); ++i)
        if (layers[i].texture == &texture && !layers[i].owner.expired())
            return static_cast<int>(i);
    if (texture.Width() != Across || texture.Height() != Across || texture.Pixels().empty())
        return 0;
    std::size_t free = 0;
    while (free < layers.size() && !layers[free].owner.expired())
        ++free;
    if (free == layers.size())
        layers.emplace_back();
    layers[free] = {texture.weak_from_this(), &texture};
    if (static_cast<int>(layers.size()) > room)
        Grow(room || field ? std::max(10, room * 2) : 1);
    glActiveTexture(GL_TEXTURE0 + WorkUnit);
    glBindTexture(GL_TEXTURE_2D_ARRAY, id);
    FillLayer(static_cast<int>(free), texture);
    return static_cast<int>(free);
}

void Skins::Bind(int unit) {
    glActiveTexture(GL_TEXTURE0 + static_cast<GLenum>(unit));
    glBindTexture(GL_TEXTURE_2D_ARRAY, id);
}
