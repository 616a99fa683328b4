#include "game/ui/screens/ui_cameras.h"
#include "engine/base/log.h"
#include "engine/scene/search.h"
#include "engine/scene/world.h"
#include "engine/stage/stage.h"
#include <algorithm>

// ---- a rectangle that shows a camera ----

void UICamera::Describe(Type<UICamera>& type) {
    type.field("myCamera", &UICamera::myCamera).field("forceFraction", &UICamera::forceFraction);
    type.link("myImage", &UICamera::myImage, Link::Here);
}

void UICamera::SetSourceCamera(const std::string& name) {
    const Ref<Object> object = Find(Owner().InWorld(), name, Among::All);
    if (!object)
        return Log(Level::Error, "Unable to find object " + name + " when setting UICamera");
    if (const Ref<Camera> camera = object->Get<Camera>())
        SetSourceCamera(camera);
    else
        Log(Level::Error, "Object " + name + " does not contain a camera when setting UICamera");
}

void UICamera::OnEnabled() {
    if (!myImage)
        myImage = Owner().Add<Picture>();
}

void UICamera::OnLate() {
    const Ref<Rect> region = Owner().Get<Rect>();
    if (!myCamera || !region)
        return;
    const glm::mat3& toScreen = region->ToScreen();
    Vec2 size = region->Size() * Vec2(glm::length(Vec2(toScreen[0])), glm::length(Vec2(toScreen[1])));
    if (forceFraction != 0 && size.x > 0) {
        const float width = static_cast<float>(Owner().InWorld().Use<Stage>().width) * forceFraction;
        size = {width, size.y * width / size.x};
    }
    UICameraTexturePool::RequestTexture(myCamera, glm::ivec2(size), myImage, Owner().InWorld().clock.Frame());
}

// ---- their pictures ----

void UICameraTexturePool::Describe(Type<UICameraTexturePool>& type) {
    type.order(100); // after all requests
}

void UICameraTexturePool::RequestTexture(const Ref<Camera>& camera, glm::ivec2 size,
                                         const Ref<Picture>& image, std::uint64_t frame) {
    auto request = std::ranges::find(requests, camera, &TextureRequest::camera);
    if (request == requests.end()) {
        requests.push_back({camera, {}, frame, {}});
        request = std::prev(requests.end());
    }
    if (std::exchange(request->frame, frame) != frame) {
        request->size = {};
        request->targets.clear();
    }
    request->size = glm::max(request->size, size); // the largest of them decides
    request->targets.push_back(image);
}

UICameraTexturePool::TextureNeedState UICameraTexturePool::GetTextureNeedState(const Texture* texture,
                                                                               glm::ivec2 wanted) {
    if (wanted.x * wanted.y == 0)
        return TextureNeedState::None;
    const bool fits = texture && std::abs(texture->Width() - wanted.x) <= Tolerance &&
                      std::abs(texture->Height() - wanted.y) <= Tolerance;
    return fits ? TextureNeedState::Keep : TextureNeedState::New;
}

void UICameraTexturePool::Serve(TextureRequest& request, std::uint64_t frame) {
    Camera& camera = *request.camera;
    if (request.frame != frame) {
        camera.picture = nullptr;
        return camera.Switch(false);
    }
    const TextureNeedState need = GetTextureNeedState(camera.picture.get(), request.size);
    camera.Switch(need != TextureNeedState::None);
    if (need == TextureNeedState::New)
        camera.picture = Texture::ForCamera(request.size.x, request.size.y);
    for (const Ref<Picture>& image : request.targets)
        if (image)
            image->texture = camera.picture;
}

void UICameraTexturePool::OnLate() {
    std::erase_if(requests, [](const TextureRequest& request) { return !request.camera; });
    for (TextureRequest& request : requests)
        Serve(request, Owner().InWorld().clock.Frame());
}

// ---- lenses that follow the layout ----

void PinVP::Describe(Type<PinVP>& type) {
    type.field("myCamera", &PinVP::myCamera);
}

void PinVP::OnLate() {
    const Ref<Rect> region = Owner().Get<Rect>();
    if (!myCamera || !region)
        return;
    const glm::vec4 area(myCamera->Area());
    const Vec2 middle(region->ToScreen() * Vec3(region->Size() / 2.0f, 1));
    myCamera->shift = (middle - Vec2(area)) / glm::max(Vec2(area.z, area.w), 1.0f) * 2.0f - 1.0f;
}

void FOVByRatio::FOVByRatioData::Describe(Type<FOVByRatioData>& type) {
    type.field("resolution", &FOVByRatioData::resolution).field("fov", &FOVByRatioData::fov);
    type.field("blendToNext", &FOVByRatioData::blendToNext);
}

void FOVByRatio::Describe(Type<FOVByRatio>& type) {
    type.link("camera", &FOVByRatio::camera, Link::Here);
    type.field("fovByRatioData", &FOVByRatio::fovByRatioData);
}

void FOVByRatio::OnCreated() {
    std::ranges::stable_sort(fovByRatioData, {}, &FOVByRatioData::Ratio);
}

float FOVByRatio::For(float aspect) const {
    const auto next = std::ranges::upper_bound(fovByRatioData, aspect, {}, &FOVByRatioData::Ratio);
    if (next == fovByRatioData.begin())
        return fovByRatioData.front().fov;
    const FOVByRatioData& now = *std::prev(next);
    if (next == fovByRatioData.end() || !now.blendToNext)
        return now.fov;
    return Mix(now.fov, next->fov, (aspect - now.Ratio()) / (next->Ratio() - now.Ratio()));
}

void FOVByRatio::OnLate() {
    if (camera && !fovByRatioData.empty())
        camera->view = For(camera->Aspect());
}
