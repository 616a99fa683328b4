#include "game/garage/fit_view.h"
#include <cmath>

void FitView::Describe(Type<FitView>& type) {
    type.link("camera", &FitView::camera, Link::Here);
}

void FitView::OnCreated() {
    wanted = camera ? camera->view : 0;
}

void FitView::OnFrame() {
    constexpr float Usual = 16.f / 9;
    if (!camera)
        return;
    const float narrower = std::max(1.f, Usual / camera->Aspect());
    camera->view = 2 * glm::degrees(std::atan(std::tan(glm::radians(wanted) / 2) * narrower));
}
