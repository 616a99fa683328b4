// The tips of the loading screen.
#include "game/ui/loading.h"
#include "game/core/text/locale.h"
#include "tests/game/ui/screens/booth.h"

namespace {
TEST_F(Booth, TipsGoRoundAndKnowHowManyPlay) {
    types.add<LoadingScreen>();
    world.Scene().AddChild(Name("Locale")).Add<Locale>(); // without texts it answers with the key
    Object& top = Lay(
        "<LoadingScreen loadScreenCanvas='Loading' fadeCanvas='Fade' fade='Fade' continueTip='Loading/Tip' "
        "continueMessage='Loading/Go' controls='Loading/Controls' spinner='Loading/Busy'/>"
        "<object name='Loading'><object name='Tip'><Rect/><Text/></object><object name='Go'/>"
        "<object name='Controls'/><object name='Busy'/><object "
        "name='Text_Race_Tip'><Rect/><Text/></object></object>"
        "<object name='Fade'><Rect/></object>");
    LoadingScreen& screen = *top.Get<LoadingScreen>();
    const Text& tip = *top.Find("Loading")->Find("Text_Race_Tip")->Get<Text>();
    for (const bool several : {true, false}) {
        const std::string kind = several ? "?[MP_LOADING_TIP_" : "?[LOADING_TIP_";
        LoadingScreen::Show(several, false);
        EXPECT_TRUE(tip.text.starts_with(kind)) << tip.text;
        for (int i = 0; i < 21 && tip.text != kind + "0]"; ++i)
            screen.CycleTips(1);
        EXPECT_EQ(tip.text, kind + "0]");
        screen.CycleTips(-1);
        EXPECT_EQ(tip.text, kind + "20]");
        screen.CycleTips(1);
        EXPECT_EQ(tip.text, kind + "0]");
    }
}

// Whoever changes the screen behind the black needs to know when it is black.
TEST_F(Booth, ThePictureGoesBlackAndComesBack) {
    types.add<LoadingScreen>();
    world.Scene().AddChild(Name("Locale")).Add<Locale>();
    Object& top = Lay(
        "<LoadingScreen loadScreenCanvas='Loading' fadeCanvas='Fade' fade='Fade' continueTip='Loading/Tip' "
        "continueMessage='Loading/Tip' controls='Loading/Tip' spinner='Loading/Tip'/>"
        "<object name='Loading'><object name='Tip'><Rect/><Text/></object></object>"
        "<object name='Fade'><Rect/></object>");
    const Rect& black = *top.Get<LoadingScreen>()->fade;
    LoadingScreen::Reveal();
    Frames(2);
    EXPECT_EQ(black.alpha, 0) << "nothing was concealed";
    LoadingScreen::Conceal();
    Frames(10);
    LoadingScreen::Reveal();
    Frames(15);
    EXPECT_TRUE(LoadingScreen::Concealed()) << "only a forced reveal stops it half way";
    EXPECT_EQ(black.alpha, 1);
    LoadingScreen::Reveal();
    Frames(10);
    const float half = black.alpha;
    LoadingScreen::Reveal(true);
    Frames(1);
    EXPECT_LT(black.alpha, half) << "it is on its way already";
    LoadingScreen::Conceal();
    Frames(1);
    LoadingScreen::Reveal(true);
    EXPECT_EQ(black.alpha, 1);
    Frames(60);
    EXPECT_FALSE(top.Find("Fade")->Switched());
}

// With another language comes another loading screen, whatever goes on.
TEST_F(Booth, WhoWaitsForTheBlackGetsItInAnotherLanguageToo) {
    types.add<LoadingScreen>();
    world.Scene().AddChild(Name("Locale")).Add<Locale>();
    const char* const screen =
        "<LoadingScreen loadScreenCanvas='Loading' fadeCanvas='Fade' fade='Fade' continueTip='Loading/Tip' "
        "continueMessage='Loading/Tip' controls='Loading/Tip' spinner='Loading/Tip'/>"
        "<object name='Loading'><object name='Tip'><Rect/><Text/></object></object>"
        "<object name='Fade'><Rect/></object>";
    Object& first = Lay(screen);
    LoadingScreen::Conceal();
    Frames(5);
    Lay(screen);
    first.Discard();
    Frames(20);
    EXPECT_TRUE(LoadingScreen::Concealed());
    Lay(screen);
    EXPECT_TRUE(LoadingScreen::Concealed());
}
} // namespace
