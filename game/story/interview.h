// A reporter's one question after a race, with one answer or two. The answer may come back later, as a call.
#pragma once
#include "engine/canvas/text.h"
#include "game/story/droplet.h"
#include "game/tweaks/story.h"

class TeamData;

struct Question {
    std::string title, body, first, second; // keys, perhaps with parameters; an empty second one: no choice
    Ref<TeamData> rival = {}, otherRival = {};         // whom it is about, if anybody
    std::string firstFallout = {}, secondFallout = {}; // what may come of the answers: see fallout.h
};

class Interview : public Component {
public:
    static inline Ref<Interview> inst;

    Ref<Text> interviewTitle, interviewText;
    Ref<Object> opt1Text, opt2Text; // the buttons of the two answers
    Ref<Object> cameraObject;
    Ref<Droplet> interviewWaterfall;
    bool canAnswer = false;

    static void ResetInterview();
    Routine CheckInterviewWaterfall();      // the whole run; ends with "InterviewOver"
    Routine DoInterview(Question question); // leaves the answer, 1 or 2, in TWK::InterviewAnswer

    void AnswerDilemma(int answer); // for the buttons
    void ShowButtons(int mask);     // 1, 2 or both together

    void OnCreated() override;
    static void Describe(Type<Interview>& type);
};
