#include "engine/render/edge_blur.h"
#include <epoxy/gl.h>

namespace {
constexpr int Pieces = 48; // of the ring: nothing else is drawn

constexpr const char* RingVertex = R"(
out vec2 vPlace; // from the middle; 1 is the edge
void main() {
    float round = float(gl_VertexID / 2) / 48. * 6.283185;
    vPlace = vec2(cos(round), sin(round)) * (gl_VertexID % 2 == 0 ? .76 : 1.5);
    gl_Position = vec4(vPlace, 0., 1.);
}
)";
constexpr const char* RingFragment = R"(
in vec2 vPlace;
out vec4 oColour;
uniform sampler2D uBefore;
uniform vec4 uArea; // corner and size in the picture
uniform float uAmount;
void main() {
    float way = smoothstep(.76, 1.3, length(vPlace)) * uAmount * .14;
    vec3 sum = vec3(0.);
    for (int k = 0; k < 8; k++) {
        vec2 place = clamp(vPlace * (1. - way * float(k) / 7.), -.998, .998);
        sum += texture(uBefore, uArea.xy + (place * .5 + .5) * uArea.zw).rgb;
    }
    oColour = vec4(sum / 8., 1.);
}
)";
} // namespace

EdgeBlur::~EdgeBlur() {
    if (nothing)
        glDeleteVertexArrays(1, &nothing);
}

void EdgeBlur::Draw(const Target& picture, const glm::ivec4& area, float amount) {
    if (!program) {
        program = std::make_unique<Program>(RingVertex, RingFragment);
        glGenVertexArrays(1, &nothing);
    }
    const int width = picture.Width(), height = picture.Height();
    if (!before || before->Width() != width || before->Height() != height)
        before = std::make_unique<Target>(Target::Kind::Colour, width, height);
    picture.CopyTo(before.get());
    picture.Continue();
    glViewport(area.x, area.y, area.z, area.w);
    glDisable(GL_DEPTH_TEST);
    glDisable(GL_BLEND);
    glDisable(GL_CULL_FACE);
    glActiveTexture(GL_TEXTURE0 + static_cast<GLenum>(TextureUnit("uBefore")));
    glBindTexture(GL_TEXTURE_2D, before->Colour());
    program->Use();
    program->Set("uArea", glm::vec4(area) / glm::vec4(width, height, width, height));
    program->Set("uAmount", amount);
    glBindVertexArray(nothing);
    glDrawArrays(GL_TRIANGLE_STRIP, 0, Pieces * 2 + 2);
    picture.Continue();
}
