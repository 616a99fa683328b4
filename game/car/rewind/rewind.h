// Winds a race back by up to 20 seconds. Every component that stores itself is recorded five times a second.
#pragma once
#include "engine/routine/routine.h"
#include "game/car/rewind/snapshot.h"
#include "game/input/players.h"

class Rewind : public Component {
public:
    static inline Ref<Rewind> inst;
    static constexpr float BufferDuration = 20, BufferResolution = 0.2f;
    static constexpr int BufferSize = 100;

    int charges = 3, counter = 0, autoBackCounter = -1;
    bool backingUp = false;

    void Begin(); // before a race: the cars that take part are recorded
    void Reset(); // forgets the history
    void SetCharges(int count);
    void Refill(); // as many as the player has for a race
    void Open();
    void Close();          // the race goes on from what is shown
    float History() const; // share of the buffer that is filled
    float Place() const;   // share of the buffer at which it stands

    void OnCreated() override;
    void OnStarted() override { Begin(); }
    void OnLate() override;
    void OnDestroyed() override;
    static void Describe(Type<Rewind>&) {}

private:
    struct Part {
        Ref<Component> component;
        ISnapshot* snapshot;
    };
    void Grab();
    void Record();
    void StoreFrame(std::size_t offset);
    void Backup();
    void Show();
    Routine Recorder();

    List<Part> snapshots;
    ISnapshot::Floats buffer;
    std::size_t stride = 0, recordOffset = 0, resumeOffset = 0, resumeLimit = 0;
    long time = -1; // slot of the last recorded frame
    float ticker = 0;
    bool chargeUsed = false;
    TimeHold hold;
};

// Records a body, with the place and the turn of its object.
class RecordRigid : public Component, public ISnapshot {
public:
    void Store(Floats& buffer, std::size_t& offset) override;
    void Retrieve(const Floats& buffer, std::size_t& offset) override;
    static void Describe(Type<RecordRigid>&) {}
};

// Records what moves without physics.
class RecordTransform : public Component, public ISnapshot {
public:
    void Store(Floats& buffer, std::size_t& offset) override;
    void Retrieve(const Floats& buffer, std::size_t& offset) override;
    static void Describe(Type<RecordTransform>&) {}
};

// Records where a rival is in his pit stop. On the car, beside its driver.
class RecordPitStop : public Component, public ISnapshot {
public:
    void Store(Floats& buffer, std::size_t& offset) override;
    void Retrieve(const Floats& buffer, std::size_t& offset) override;
    static void Describe(Type<RecordPitStop>&) {}
};
