// What people can be made of: the materials of skins, hair and suits, by number, and the small picture that
// the suits of the player's team take their colours from.
#pragma once
#include "engine/scene/object.h"

class Texture;

class PlayerAttireTable : public Component {
public:
    static inline Ref<PlayerAttireTable> inst;
    List<std::string> clothing, skin, hairMat; // names of materials; who wears them counts from 1
    std::shared_ptr<Texture> driverClothingTexture;

    // Paints both colours into a picture, or into the one that the team's suits share.
    static void SetDriverClothingColours(const Colour& a, const Colour& b, Texture* into = nullptr);

    // A suit for somebody whose colours do not follow the career: the driver of a saved one. None without a
    // table.
    static std::shared_ptr<class Material> OwnSuit(int number, const Colour& a, const Colour& b);

    void OnCreated() override;
    void OnFrame() override;
    static void Describe(Type<PlayerAttireTable>& type);

private:
    int worn = 0; // by the player, when he was dressed last
};
