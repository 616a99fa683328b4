// Lists with a selected entry, and lists that come to rest on one.
#include "engine/scene/search.h"
#include "game/ui/screens/nav_list.h"
#include "game/ui/screens/snapping_list.h"
#include "tests/game/ui/screens/booth.h"

namespace {
class Lists : public Booth {
protected:
    // Five entries, each with a button and a mark, and events that tell their numbers.
    NavScrollList& List(const std::string& attributes = "") {
        std::string content =
            "<object name='Ear'><Scribe/></object><object name='List'><Rect size='300 500'/><Column/>"
            "<NavScrollList selectedElementHighlight='Mark' " +
            attributes +
            "><selectionEvents><actions call='Scribe.Hear'/></selectionEvents>"
            "<downFromBottomEvent call='Scribe.Hear' with='bottom'/></NavScrollList>";
        for (const char* name : {"0", "1", "2", "3", "4"})
            content += "<object name='" + std::string(name) +
                       "'><Rect size='300 60'/><Button/><object name='Mark' active='no'/></object>";
        Object& top = Lay(content + "</object>");
        return *top.Find("List")->Get<NavScrollList>();
    }
    static void Hide(NavScrollList& list, std::initializer_list<int> entries) {
        for (std::size_t i = 0; i < list.elements.size(); ++i)
            if (list.elements[i])
                list.elements[i]->Switch(std::ranges::find(entries, static_cast<int>(i)) == entries.end());
    }
};

TEST_F(Lists, HiddenEntriesArePassedOver) {
    NavScrollList& list = List();
    EXPECT_EQ(Heard(), "0 ");
    struct {
        std::initializer_list<int> hidden;
        int wanted, selected;
    } const table[] = {{{2}, 2, 3}, {{2, 3}, 2, 1}, {{}, 4, 4}, {{3, 4}, 4, 2}, {{0, 1, 2, 3}, 0, 4}};
    for (const auto& row : table) {
        Hide(list, row.hidden);
        list.SelectIndex(row.wanted);
        EXPECT_EQ(list.selectedElement, row.selected);
        EXPECT_TRUE(list.elements[static_cast<std::size_t>(row.selected)]->Find("Mark")->Switched());
        EXPECT_EQ(hand.Selected(),
                  list.elements[static_cast<std::size_t>(row.selected)]->Get<Control>().Get());
    }
    Hide(list, {1});
    list.SelectIndex(0);
    Heard();
    list.Navigate(1);
    EXPECT_EQ(Heard(), "2 ");
    list.SelectIndex(4);
    list.Navigate(1);
    EXPECT_EQ(Heard(), "4 bottom ");
    list.autoLoop = true;
    list.Navigate(1);
    EXPECT_EQ(Heard(), "0 bottom ");
}

TEST_F(Lists, ASelectionThatGoesIsReplacedOnceOrNotAtAll) {
    NavScrollList& list = List();
    list.SelectIndex(2);
    Heard();
    list.elements[2]->Switch(false);
    Frames(3);
    EXPECT_EQ(Heard(), "3 ");
    list.elements[3]->Destroy();
    Frames(3);
    EXPECT_EQ(Heard(), "4 ");
    list.SelectIndex(77);
    Frames(3);
    EXPECT_EQ(Heard(), "77 4 ");
    Hide(list, {0, 1, 2, 4});
    Frames(3);
    EXPECT_EQ(list.selectedElement, -1);
    EXPECT_EQ(Heard(), "");
    list.ActivateSelected();
    list.elements[1]->Switch(true);
    Frames(3);
    EXPECT_EQ(Heard(), "1 ");
}

TEST_F(Lists, DotsFollowTheList) {
    NavScrollList& list = List("feedTabDotDisplay='yes'");
    Object& row = Lay(
        "<object name='Dot' active='no'><object name='Plain'/><object name='Marked' active='no'/></object>"
        "<object name='Row'><TabDotDisplay dotTemplate='Dot'/></object>");
    row.Find("Dot")->Switch(true);
    const Ref<Object> dots = row.Find("Row");
    const auto shown = [&] {
        std::string text;
        for (const auto& dot : dots->Children())
            text += dot->Children()[1]->Switched() ? 'x' : '.';
        return text;
    };
    list.SelectIndex(3);
    Frames(2);
    EXPECT_EQ(shown(), "...x.");
    list.elements[0]->Switch(false);
    Frames(2);
    EXPECT_EQ(shown(), "..x.");
}

// A view 200 high on forty entries of 100; the spot is its middle.
TEST_F(Lists, ASnappingListRestsOnAnEntryAtAnyFrameRate) {
    std::string rows;
    for (int i = 0; i < 40; ++i)
        rows +=
            "<object name='Row" + std::to_string(i) + "'><Rect size='200 100'/><SnappingListEntry/></object>";
    for (const double frame : {0.016, 0.05, 0.1}) {
        Object& top = Lay("<object name='View'><Rect size='200 200'/><Mask/>"
                          "<SnappingList content='Rows' referencePoint='Spot'/>"
                          "<object name='Spot'><Rect size='2 2'/></object>"
                          "<object name='Rows'><Rect hold='top wide' fit='high'/><Column gap='0 0'/>" +
                          rows + "</object></object>");
        const Ref<SnappingList> list = top.Find("View")->Get<SnappingList>();
        const auto away = [&](const char* row) {
            return std::abs(top.Find(row)->Matrix()[3].y - top.Find("Spot")->Matrix()[3].y);
        };
        const auto pass = [&](double seconds) {
            for (double passed = 0; passed < seconds; passed += frame)
                Frame(frame);
        };
        pass(1);
        top.Find("Row20")->Get<SnappingListEntry>()->ScrollToHere();
        pass(2);
        EXPECT_LT(away("Row20"), 1) << frame;
        EXPECT_FALSE(top.Find("Row20")->Get<SnappingListEntry>()->mePlease);

        hand.Point({640, 360}); // a flick goes on, slows down, and ends on an entry
        hand.Press();
        for (int i = 1; i <= 4; ++i) {
            hand.Point({640, 360.f - 30.f * static_cast<float>(i)});
            Frame(frame);
        }
        hand.Release();
        pass(4);
        EXPECT_EQ(list->dragging, 0);
        EXPECT_LT(std::abs(list->closestEntry->Owner().Matrix()[3].y - top.Find("Spot")->Matrix()[3].y), 1)
            << frame;
        EXPECT_GT(away("Row20"), 90) << frame;

        // The list's end keeps the first entry from the spot: it asks once, not for good.
        top.Find("Row0")->Get<SnappingListEntry>()->ScrollToHere();
        pass(2);
        EXPECT_FALSE(top.Find("Row0")->Get<SnappingListEntry>()->mePlease);
        top.Discard();
    }
}
} // namespace
