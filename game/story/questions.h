// What the reporter may ask. Each question looks whether it suits the race that was, and says who may call
// about which answer.
#pragma once
#include "game/story/branches.h"
#include "game/story/interview.h"

class QuestionDroplet : public BaseInterviewDroplet {
public:
    float percentage = 100; // of the times it could be asked
    static constexpr int Same = -1;
    int firstChance = 100, secondChance = 100; // percent: that somebody calls about that answer

    bool CooledDown() override;
    Routine Execute() override;
    static void Describe(Type<QuestionDroplet>& type);

protected:
    virtual bool Possible() { return true; } // looked at before the visit counts
    virtual bool Ready() { return BaseInterviewDroplet::CooledDown(); }
    virtual bool Suits() { return true; } // and afterwards
    virtual Question Ask() = 0;
    virtual void Answered(bool /*first*/) {}
};

// Whom the player hit too often.
class AngryRivalDroplet : public QuestionDroplet {
public:
    static void Describe(Type<AngryRivalDroplet>& type);

protected:
    bool Ready() override;
    bool Suits() override;
    Question Ask() override;
};

// Save the world, for a price.
class CharityDroplet : public QuestionDroplet {
public:
    static void Describe(Type<CharityDroplet>& type);

protected:
    bool Suits() override;
    Question Ask() override;
    void Answered(bool first) override;

private:
    int donation = 0;
};

// Who of the staff deserves the praise ...
class GoodResultDroplet : public QuestionDroplet {
public:
    GoodResultDroplet() { secondChance = Same; }
    static void Describe(Type<GoodResultDroplet>& type);

protected:
    bool Suits() override;
    Question Ask() override;
};

// ... or the blame.
class PoorResultDroplet : public QuestionDroplet {
public:
    PoorResultDroplet() { secondChance = Same; }
    static void Describe(Type<PoorResultDroplet>& type);

protected:
    bool Possible() override;
    bool Suits() override;
    Question Ask() override;
};

// The same about a car that came home whole, or didn't.
class RaceDamageDroplet : public QuestionDroplet {
public:
    RaceDamageDroplet() { secondChance = Same; }
    static void Describe(Type<RaceDamageDroplet>& type);

protected:
    bool Suits() override;
    Question Ask() override;
};

// Which of two rivals is better.
class PickRivalDroplet : public QuestionDroplet {
public:
    PickRivalDroplet() { secondChance = Same; }
    static void Describe(Type<PickRivalDroplet>& type);

protected:
    Question Ask() override;
};

// Shall the one who is as strong as the player lose points?
class RivalPenaltyDroplet : public QuestionDroplet {
public:
    RivalPenaltyDroplet() { secondChance = Same; }
    static void Describe(Type<RivalPenaltyDroplet>& type);

protected:
    Question Ask() override;
};

// How somebody drove, what he said, what broke on his car.
class RivalPerformanceDroplet : public QuestionDroplet {
public:
    static void Describe(Type<RivalPerformanceDroplet>& type);

protected:
    Question Ask() override;
};
class RivalStatementDroplet : public QuestionDroplet {
public:
    static void Describe(Type<RivalStatementDroplet>& type);

protected:
    Question Ask() override;
};
class RivalTechDiffDroplet : public QuestionDroplet {
public:
    static void Describe(Type<RivalTechDiffDroplet>& type);

protected:
    bool Suits() override;
    Question Ask() override;
};

// With whom the player fought for his place all race long.
class TussleDroplet : public QuestionDroplet {
public:
    Ref<TeamData> rivalTeam;
    static void Describe(Type<TussleDroplet>& type);

protected:
    bool Possible() override;
    Question Ask() override;
};

// Anything at all, after races of every kind.
class RandomInterviewDroplet : public QuestionDroplet {
public:
    static void Describe(Type<RandomInterviewDroplet>& type);

protected:
    bool Ready() override { return Droplet::CooledDown(); }
    Question Ask() override;
};
