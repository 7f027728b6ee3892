/*
 * Works a diagram control in a real window with mouse and keyboard and checks what becomes of its
 * shapes and lines when they are moved, edited, zoomed, copied, saved and printed. The fixture
 * makes the control a child of the test window and switches editing on; Add and Join then fill the
 * container behind it. Tests act at coordinates of the control and compare rectangles and the
 * positions that Points returns. Changes of position are announced to the parent window, where a
 * test can put a handler that interferes while the action is still going on.
 */
#include "diagram/ZynDiagramVisualContainer.h"

#include <cstdio>
#include <filesystem>

#include "core/ZynMessages.h"
#include "diagram/ZynDiagramElbowConnector.h"
#include "diagram/ZynDiagramShape.h"
#include "diagram/ZynDiagramShelfConnector.h"
#include "diagram/ZynDiagramTableShape.h"
#include "diagram/ZynDiagramView.h"
#include "diagram/ZynDiagramVisualContainerCtrl.h"
#include "support/Program.h"

using namespace test;

namespace
{

class ZynDiagramTest : public Program
{
protected:
    ZynDiagramTest()
    {
        control.CreateCtrl(CRect(0, 0, 400, 300), CWnd::FromHandle(window), 7);
        diagram.SetEditMode(TRUE, ZynEditArrowKeys);
        diagram.m_bEditOnDoubleClick = TRUE;
    }
    // The window goes here, while control is still whole; as a member it is torn down afterwards,
    // and window after it.
    ~ZynDiagramTest() override { control.DestroyWindow(); }

    // The text goes in before the rectangle, as an item that is as large as its text needs it for
    // its size. The reference is good until the shape is removed from the diagram.
    template <class Shape = CZynDiagramShape>
    Shape& Add(const CZynRect& rect, LPCTSTR text = nullptr)
    {
        auto* shape = new Shape;
        if (text)
            shape->AddTextData(text, CZynColor(0, 0, 0));
        shape->SetRect(rect);
        diagram.AddItem(shape);
        return *shape;
    }
    template <class Line = CZynDiagramConnector>
    Line& Join(CZynDiagramVisualObject& from, CZynDiagramVisualObject& to, UINT fromAnchor = ZynAnchorCenter,
               UINT toAnchor = ZynAnchorCenter)
    {
        auto* line = new Line;
        EXPECT_TRUE(line->Connect(&from, &to, fromAnchor, toAnchor));
        diagram.AddConnector(line);
        return *line;
    }
    static std::vector<CZynPoint> Points(const CZynDiagramConnector& line)
    {
        CZynPointsArray positions;
        line.GetPointPositions(positions);
        return {positions.begin(), positions.end()};
    }
    using Way = std::vector<CZynPoint>;

    TestWindow window;
    CZynDiagramVisualContainerCtrl control;
    // Taken while the members are initialized, before the constructor's body calls CreateCtrl, so
    // the control must have its container without a window. This member has to stay declared after
    // control.
    CZynDiagramVisualContainer& diagram = *DYNAMIC_DOWNCAST(CZynDiagramVisualContainer, control.GetVisualContainer());
};

TEST_F(ZynDiagramTest, ADocumentHearsOfTheNameThatIsBeingWrittenBeforeItIsSavedOrCloses)
{
    struct Document : CDocument {
        BOOL IsModified() override // asked before it closes
        {
            wasModified = m_bModified;
            // CDocument::SaveModified goes on without asking the user when this is FALSE, so no
            // message box stops the test. The flag as it was at that moment is kept in
            // wasModified.
            return FALSE;
        }
        BOOL wasModified = FALSE;
    };
    struct Control : CZynDiagramVisualContainerCtrl {
        LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override
        {
            // The document learns of the change only when this message is handled. If it were
            // still waiting when IsModified is called, the flag would be FALSE there. The cast
            // needs a parent that is a CView.
            if (message == ZYLM_DIAGRAM_ITEM_CHANGED)
                static_cast<CView*>(GetParent())->GetDocument()->SetModifiedFlag();
            return CZynDiagramVisualContainerCtrl::WindowProc(message, wParam, lParam);
        }
    };
    struct View : CZynDiagramView {
        CZynVisualContainerCtrl* CreateContainerCtrl() override { return new Control; }
        using CZynDiagramView::OnActivateView;
    };
    control.ShowWindow(SW_HIDE);
    Document document;
    // The document is on the stack, but by default it would delete itself when its last view goes.
    // The view is made with new because a CView deletes itself after DestroyWindow.
    document.m_bAutoDelete = FALSE;
    auto* view = new View;
    ASSERT_TRUE(
        view->Create(nullptr, nullptr, WS_CHILD | WS_VISIBLE, CRect(0, 0, 400, 300), CWnd::FromHandle(window), 9));
    document.AddView(view);
    CZynDiagramVisualContainer& plan = *view->GetDiagramContainer();
    plan.SetEditMode(TRUE, ZynEditArrowKeys);
    auto* shape = new CZynDiagramShape;
    shape->AddTextData(u"old", CZynColor(0, 0, 0));
    shape->SetRect(CZynRect(20, 120, 20, 60));
    plan.AddItem(shape);
    Settle();
    for (const CString name : {u"saved", u"closed"}) {
        document.SetModifiedFlag(FALSE);
        ASSERT_TRUE(plan.BeginInplaceEdit(shape, CZynPoint(70, 40)));
        plan.GetInplaceEditWnd()->SetWindowText(name);
        if (name == u"saved")
            view->OnCmdMsg(ID_FILE_SAVE, CN_COMMAND, nullptr, nullptr);
        document.SaveModified();
        EXPECT_TRUE(document.wasModified) << LPCSTR(CStringA(name));
        EXPECT_FALSE(plan.IsInplaceEditing());
        EXPECT_EQ(shape->GetTextDataAt(0)->GetText(), name);
    }
    ASSERT_TRUE(plan.BeginInplaceEdit(shape, CZynPoint(70, 40)));
    ::SetFocus(window);
    document.SaveModified();
    EXPECT_FALSE(plan.IsInplaceEditing());
    EXPECT_EQ(::GetFocus(), window) << "who works elsewhere stays there";

    ASSERT_TRUE(plan.BeginInplaceEdit(shape, CZynPoint(70, 40)));
    plan.GetInplaceEditWnd()->SetWindowText(u"left");
    view->OnActivateView(FALSE, nullptr, view); // the next one may fill all of them anew
    EXPECT_EQ(shape->GetTextDataAt(0)->GetText(), u"left");
    view->DestroyWindow();
}

TEST_F(ZynDiagramTest, LinesFollowTheirItemsAndOutliveThem)
{
    CZynDiagramShape& first = Add({20, 80, 20, 60});
    CZynDiagramShape& second = Add({200, 260, 20, 60});
    CZynDiagramConnector& line = Join(first, second);
    EXPECT_EQ(first.GetItemId(), (CZynDiagramItemId{1, CZynDiagramItemId::Item}));
    // Items and connectors are numbered in one row: 1 and 2 for the shapes, 3 for the line.
    EXPECT_EQ(line.GetItemId(), (CZynDiagramItemId{3, CZynDiagramItemId::Connector}));
    // The shape moves by 20, 30, so its center goes from 50, 40 to 70, 70 and the line's end with
    // it. The line's rectangle is the box around both ends.
    Drag(control, {30, 50}, {50, 80});
    EXPECT_EQ(first.m_rect, CZynRect(40, 100, 50, 90));
    EXPECT_EQ(Points(line), (Way{{70, 70}, {230, 40}}));
    EXPECT_EQ(line.m_rect, CZynRect(70, 230, 40, 70));

    diagram.RemoveObject(&first);
    EXPECT_FALSE(line.m_points[0].IsAttached());
    EXPECT_EQ(Points(line), (Way{{70, 70}, {230, 40}}));
}

TEST_F(ZynDiagramTest, AnEndIsDraggedToAnotherItem)
{
    CZynDiagramShape& first = Add({20, 80, 20, 60});
    CZynDiagramShape& second = Add({200, 260, 20, 60});
    CZynDiagramShape& third = Add({200, 260, 200, 240});
    CZynDiagramConnector& line = Join(first, second, ZynHitRight, ZynHitLeft);

    int heard = 0; // as a change to save, and to undo
    window.on[ZYLM_DIAGRAM_POS_SIZE_CHANGED] = [&](HWND, WPARAM, LPARAM) { return heard++, 0; };
    Click(control, 140, 40);
    ASSERT_TRUE(line.m_bSelected);
    // A click on the end of the selected line without a movement is no change, so nobody may hear
    // of it.
    Click(control, 200, 40);
    EXPECT_EQ(heard, 0);
    Drag(control, {200, 40}, {230, 215}); // inside
    EXPECT_EQ(heard, 1);
    EXPECT_EQ(line.m_points[1].item, third.GetItemId());
    EXPECT_EQ(line.m_points[1].anchor, UINT(ZynAnchorCenter));
    // The left anchor is at 200, 220, and one pixel beside it both ways still catches it. The drop
    // at 230, 215 before was merely inside the item, which gave the center.
    Drag(control, {230, 220}, {201, 221}); // an anchor
    EXPECT_EQ(line.m_points[1].anchor, UINT(ZynHitLeft));
    second.SetRect({300, 360, 20, 60});
    EXPECT_EQ(Points(line), (Way{{80, 40}, {200, 220}}));
    Drag(control, {200, 220}, {150, 150}); // nothing
    EXPECT_EQ(Points(line), (Way{{80, 40}, {150, 150}}));
    EXPECT_FALSE(third.HasConnectionsAt(ZynHitLeft));

    // The line's end below an unselected item's middle doesn't get into the way.
    CZynDiagramConnector& hidden = Join(second, third);
    diagram.ClearSelection(FALSE);
    // The point is the middle of third and the end of hidden at once. With nothing selected the
    // press takes the item, which moves by 10, 10, and the end stays attached.
    Drag(control, {230, 220}, {240, 230});
    EXPECT_EQ(third.m_rect, CZynRect(210, 270, 210, 250));
    EXPECT_TRUE(hidden.m_points[1].IsAttached());
}

TEST_F(ZynDiagramTest, AnItemAsLargeAsItsTextGrowsAroundItsPlace)
{
    CZynDiagramVisualObject& empty = Add<CZynDiagramVisualObject>({10, 10, 10, 10});
    EXPECT_EQ(empty.m_rect.Size(), CZynSize(22, 12)); // 2 all around where no container says more
    diagram.m_bCenterItems = TRUE;
    empty.SetRect({100, 100, 100, 100});
    // In the diagram the item is 24 by 14, and half of that goes to either side of 100, 100: 100 -
    // 12 to 100 + 12 across and 100 - 7 to 100 + 7 down.
    EXPECT_EQ(empty.m_rect, CZynRect(88, 112, 93, 107));
}

TEST_F(ZynDiagramTest, ATextIsEditedWhereItStands)
{
    CZynDiagramShape& shape = Add({20, 140, 20, 80}, u"Old");
    int heard = 0;
    Settle();
    auto write = [&](LPCTSTR text) {
        DoubleClick(control, 60, 30);
        ASSERT_TRUE(diagram.GetInplaceEditWnd());
        diagram.GetInplaceEditWnd()->SetWindowText(text);
    };
    auto changes = [&] {
        MSG message;
        while (::PeekMessageW(&message, control, ZYLM_DIAGRAM_ITEM_CHANGED, ZYLM_DIAGRAM_ITEM_CHANGED, PM_REMOVE))
            ++heard;
        return heard;
    };
    write(u"New");
    Key(VK_RETURN);
    EXPECT_FALSE(diagram.IsInplaceEditing());
    EXPECT_EQ(shape.GetTextDataAt(0)->GetText(), u"New");

    write(u"Dropped");
    Key(VK_ESCAPE);
    EXPECT_FALSE(diagram.IsInplaceEditing());
    EXPECT_EQ(shape.GetTextDataAt(0)->GetText(), u"New");

    write(u"Newer");
    HoldKey(VK_CONTROL); // frames have commands for the keys of the clipboard
    // The message tells only the letter; Ctrl is part of the keyboard's state, so it is held
    // meanwhile. TRUE means that the key is dealt with and no accelerator of a frame gets it.
    MSG copy{diagram.GetInplaceEditWnd()->m_hWnd, WM_KEYDOWN, 'C'};
    EXPECT_TRUE(control.PreTranslateMessage(&copy));
    ReleaseKey(VK_CONTROL);
    Click(control, 300, 200);
    EXPECT_EQ(shape.GetTextDataAt(0)->GetText(), u"Newer");

    shape.GetTextDataAt(0)->SetText(u"Two\nlines");
    Settle();
    DoubleClick(control, 60, 30);
    ASSERT_TRUE(diagram.GetInplaceEditWnd());
    auto& edit = static_cast<CEdit&>(*diagram.GetInplaceEditWnd());
    EXPECT_EQ(edit.GetLineCount(), 2);
    // Takes back a selection of the whole text. Otherwise the new line would replace it and leave
    // 2 lines, not 3.
    Key(VK_RIGHT);
    Key({VK_SHIFT, VK_RETURN});
    EXPECT_EQ(edit.GetLineCount(), 3);
    EXPECT_EQ(edit.GetFirstVisibleLine(), 0) << "the box is as high as what is written";
    Key(VK_ESCAPE);

    write(u"Last");
    ::SetFocus(::GetParent(control)); // a button that stores the diagram, and back
    // Losing the focus stores the text but keeps the edit box, and the control hands the focus on
    // to it when it comes back.
    EXPECT_EQ(shape.GetTextDataAt(0)->GetText(), u"Last");
    control.SetFocus();
    Settle();
    EXPECT_EQ(::GetFocus(), diagram.GetInplaceEditWnd()->m_hWnd);
    diagram.RemoveObject(&shape); // with the edit box
    EXPECT_FALSE(diagram.IsInplaceEditing());
    changes();
}

TEST_F(ZynDiagramTest, WhoWritesATextGoesOnAfterAMessageUnlessHeClicksElsewhere)
{
    CZynDiagramShape& shape = Add({20, 140, 20, 80}, u"Old");
    Settle();
    // MessageBoxW doesn't return until it is closed, so what has to happen meanwhile is queued
    // first: it finds the text already stored and closes the message with Return. The loss of
    // focus must not end the editing.
    const auto write = [&] {
        DoubleClick(control, 60, 30);
        Type(u"Ne");
        Later([&] {
            EXPECT_EQ(shape.GetTextDataAt(0)->GetText(), u"Ne") << "for whoever stores it now";
            Key(VK_RETURN);
        });
        ::MessageBoxW(window, u"A call", u"", MB_OK);
        control.SetFocus(); // as frames and dialogs do
    };
    write();
    Settle();
    Type(u"w");
    Key(VK_ESCAPE);
    // Escape goes back to the text from before the editing, though "Ne" was stored on the way.
    EXPECT_EQ(shape.GetTextDataAt(0)->GetText(), u"Old");
    write();
    Click(control, 300, 200);
    EXPECT_FALSE(diagram.IsInplaceEditing());

    CZynDiagramShape& next = Add({200, 300, 20, 80}, u"Next");
    DoubleClick(control, 60, 30);
    ::SetFocus(::GetParent(control)); // a button that selects another one
    diagram.Select(&next, FALSE);
    control.SetFocus();
    Settle();
    EXPECT_FALSE(diagram.IsInplaceEditing());
}

TEST_F(ZynDiagramTest, RoutedLinesFindTheirWay)
{
    CZynDiagramShape& a = Add({0, 20, 0, 20});
    CZynDiagramShape& b = Add({100, 120, 50, 70});
    CZynDiagramShelfConnector& shelf = Join<CZynDiagramShelfConnector>(a, b);
    // The line runs level for 10, to the item's edge at 20, then aslant to the other's edge at
    // 100, and ends level. With a on the right the level pieces turn to the other side, at 200 and
    // 120.
    EXPECT_EQ(Points(shelf), (Way{{10, 10}, {20, 10}, {100, 60}, {110, 60}}));
    a.SetRect({200, 220, 0, 20});
    EXPECT_EQ(Points(shelf), (Way{{210, 10}, {200, 10}, {120, 60}, {110, 60}}));
    diagram.RemoveObject(&shelf);

    a.SetRect({0, 20, 0, 20});
    CZynDiagramElbowConnector& elbow = Join<CZynDiagramElbowConnector>(a, b);
    // The upright piece stands halfway, at (10 + 110) / 2 = 60. Dragging it changes only its x,
    // even to beyond the end.
    EXPECT_EQ(Points(elbow), (Way{{10, 10}, {60, 10}, {60, 60}, {110, 60}}));
    Drag(control, {60, 35}, {150, 40}); // beyond the end
    EXPECT_EQ(Points(elbow), (Way{{10, 10}, {150, 10}, {150, 60}, {110, 60}}));
    b.SetRect({0, 20, 150, 170});
    elbow.SetElbowPoint({});
    // The empty point gives the elbow back to the automatic routing. Here b is straight below, the
    // turn is at (10 + 160) / 2 = 85, and the two middle points coincide but both stay.
    EXPECT_EQ(Points(elbow), (Way{{10, 10}, {10, 85}, {10, 85}, {10, 160}}));
}

TEST_F(ZynDiagramTest, ZoomTakesEverythingAlongAndBack)
{
    CZynDiagramShape& a = Add({20, 80, 20, 60}, u"A");
    CZynDiagramShape& b = Add({100, 160, 20, 60});
    CZynDiagramConnector& line = Join(a, b);
    line.InsertPoint(1, {90, 90});
    const float size = a.GetTextDataAt(0)->GetTextFormat().GetFontSize();
    diagram.SetScaleRatio({2, 2});
    EXPECT_EQ(Points(line), (Way{{100, 80}, {180, 180}, {260, 80}}));
    EXPECT_FLOAT_EQ(a.GetTextDataAt(0)->GetTextFormat().GetFontSize(), 2 * size);
    diagram.SetScaleRatio({1, 1});
    EXPECT_EQ(Points(line), (Way{{50, 40}, {90, 90}, {130, 40}}));
    EXPECT_FLOAT_EQ(a.GetTextDataAt(0)->GetTextFormat().GetFontSize(), size);
}

TEST_F(ZynDiagramTest, ScreenReadersHearTheTextOfAShapeWithoutAName)
{
    CZynDiagramShape& shape = Add({20, 120, 20, 80}, u"Start");
    CZynAccessibilityData data;
    // The text becomes the name and the value stays empty, or it would be read out twice.
    EXPECT_TRUE(shape.SetAccData(nullptr, data));
    EXPECT_EQ(data.m_strName, u"Start");
    EXPECT_TRUE(data.m_strValue.IsEmpty());
    shape.m_strName = u"First step";
    EXPECT_TRUE(shape.SetAccData(nullptr, data));
    EXPECT_EQ(data.m_strName, u"First step");

    CZynDiagramTableShape& table = Add<CZynDiagramTableShape>({200, 260, 20, 60}, u"Row");
    table.SetCaption(u"Orders", CZynColor(0, 0, 1), CZynColor(1, 1, 1));
    EXPECT_TRUE(Join(shape, table).SetAccData(nullptr, data));
    EXPECT_EQ(data.m_strName, u"First step \u2013 Orders");
}

TEST_F(ZynDiagramTest, RowsOfATableHaveAnchorsThatStayWithThem)
{
    CZynDiagramTableShape& table = Add<CZynDiagramTableShape>({20, 120, 20, 200}, u"First");
    table.AddTextData(u"Second", CZynColor(0, 0, 0));
    CZynDiagramShape& other = Add({200, 260, 20, 60});
    // The second row came after Add had set the rectangle, so its anchors are worked out before a
    // line is connected to one.
    table.RecalcAnchorPoints();
    CZynDiagramConnector& line = Join(table, other, CZynDiagramTableShape::GetRowAnchor(1, TRUE));
    const CZynPoint before = Points(line)[0];
    EXPECT_EQ(before.x, 120);
    table.SetCaption(u"Caption", CZynColor(0, 0, 1), CZynColor(1, 1, 1));
    const double lower = Points(line)[0].y - before.y;
    EXPECT_GT(lower, 10);
    EXPECT_EQ(table.HitTestTextPart({60, 26}), int(CZynDiagramTableShape::Caption));
    table.ShowCaption(FALSE);
    EXPECT_EQ(Points(line)[0], before);
    EXPECT_EQ(table.HitTestTextPart({60, 26}), int(CZynDiagramTableShape::FirstRow));
}

TEST_F(ZynDiagramTest, ATableThatFitsItsTextsHasRoomForTheLastRowBeforeItIsAddedToo)
{
    CZynDiagramTableShape table;
    for (int row = 0; row < 8; ++row)
        table.AddTextData(u"Row", CZynColor(0, 0, 0));
    table.SetRect({20, 20, 20, 20});
    CZynRect last;
    EXPECT_TRUE(table.GetTextRect(CZynDiagramTableShape::FirstRow + 7, last));
    EXPECT_LE(last.bottom, table.m_rect.bottom);
}

TEST_F(ZynDiagramTest, BendsGoWithWhatIsMoved)
{
    CZynDiagramShape& a = Add({20, 60, 20, 40});
    CZynDiagramShape& b = Add({120, 160, 20, 40});
    CZynDiagramConnector& line = Join(a, b);
    line.InsertPoint(1, {90, 80});
    Drag(control, {5, 5}, {200, 120}); // around all of them
    ASSERT_EQ(diagram.GetSelection().size(), 3u);
    Move(control, 30, 30);
    Press();
    // From 30, 30 to 90, 70 is a step of 60, 40. The bend goes from 90, 80 to 150, 120 like the
    // ends; it must neither stay behind nor move twice.
    Move(control, 90, 70); // at one stroke
    Release();
    EXPECT_EQ(Points(line), (Way{{100, 70}, {150, 120}, {200, 70}}));
    Key(VK_RIGHT);
    EXPECT_EQ(Points(line), (Way{{101, 70}, {151, 120}, {201, 70}}));

    diagram.SetEditMode(TRUE, ZynEditArrowKeys | ZynEditCopyByCtrl);
    HoldKey(VK_CONTROL);
    Drag(control, {91, 70}, {91, 130});
    ReleaseKey(VK_CONTROL);
    EXPECT_EQ(Points(line), (Way{{101, 70}, {151, 120}, {201, 70}}));
    EXPECT_EQ(diagram.GetCount(), 6);
    for (int i = 0; i < diagram.GetCount(); ++i) {
        const auto* copy = DYNAMIC_DOWNCAST(CZynDiagramConnector, diagram.GetAt(i));
        if (copy && copy != &line) {
            EXPECT_EQ(Points(*copy), (Way{{101, 130}, {151, 180}, {201, 130}}));
        }
    }
}

// It swings out beyond its points, and is drawn thicker while it is selected.
TEST_F(ZynDiagramTest, ACurveIsDrawnAndErasedAsAWhole)
{
    CZynDiagramShape& first = Add({20, 40, 20, 40});
    CZynDiagramConnector& line = Join(first, Add({20, 40, 250, 270}));
    ASSERT_TRUE(line.InsertPoint(1, {330, 40}));
    // Takes what ordinary updates have left on the screen, then has everything painted anew and
    // compares. A pixel that differs was left stale by the change that act names.
    const auto expectNothingStale = [this](const char* act) {
        Settle();
        const Picture before = TakeWindow(control);
        control.RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_UPDATENOW);
        EXPECT_EQ(Differences(before, TakeWindow(control)), 0) << act;
    };
    diagram.Select(&line, FALSE);
    expectNothingStale("selected");
    diagram.ClearSelection(FALSE);
    expectNothingStale("not selected any more");
    Drag(control, {25, 25}, {45, 95});
    expectNothingStale("moved");
}

TEST_F(ZynDiagramTest, EscapePutsLinesBackWithTheirItems)
{
    CZynDiagramShape& first = Add({20, 80, 20, 60});
    CZynDiagramShape& second = Add({200, 260, 20, 60});
    CZynDiagramConnector& line = Join(first, second);
    for (CZynBaseVisualObject* object :
         {(CZynBaseVisualObject*)&line, (CZynBaseVisualObject*)&first, (CZynBaseVisualObject*)&second})
        diagram.Select(object, TRUE);
    const auto before = line.m_trackers;
    Move(control, 30, 50);
    Press();
    Move(control, 70, 90);
    // Escape comes with the button still down. The line is selected besides both its items, so it
    // must not be put back twice, once for itself and once for them; its trackers would show it.
    Key(VK_ESCAPE);
    Release();
    EXPECT_EQ(line.m_trackers, before);
}

TEST_F(ZynDiagramTest, SavingAZoomedDiagramScrollsNothing)
{
    diagram.EnableScrollBars(TRUE);
    Add({20, 380, 20, 290});
    diagram.SetScaleRatio({1.5, 1.5});
    // At 1.5 the shape reaches to 570 and 435, so a window of 400 by 300 can be scrolled this far.
    // Saved places are those of scale 1, where everything fits and the offset would be cut to 0,
    // so saving must not leave that behind.
    diagram.ScrollTo({120, 100}, TRUE);
    CString text;
    diagram.SaveToBuffer(text);
    EXPECT_EQ(diagram.m_ptScrollOffset, CZynPoint(120, 100));
}

TEST_F(ZynDiagramTest, WhoHearsOfAMoveMayRemoveWhatMoved)
{
    for (const bool all : {false, true}) {
        CZynDiagramShape& a = Add({20, 80, 20, 60});
        CZynDiagramShape& b = Add({200, 260, 20, 60});
        Join(a, b);
        int heard = 0;
        window.on[ZYLM_DIAGRAM_POS_SIZE_CHANGED] = [&](HWND, WPARAM, LPARAM) {
            // Only the first notice removes something, and whoever sent it must not touch the
            // moved item afterwards. With a gone, b and the line remain, hence the 2 below.
            if (heard++ == 0)
                all ? diagram.RemoveAll() : diagram.RemoveObject(&a);
            return 0;
        };
        Drag(control, {30, 30}, {50, 80});
        EXPECT_EQ(heard, 1);
        EXPECT_EQ(diagram.GetCount(), all ? 0 : 2);
        // The handler refers to variables of this round, so it has to go before they do.
        window.on.clear();
        diagram.RemoveAll();
    }
}

TEST_F(ZynDiagramTest, WhoHearsOfAMoveMaySaveWhatIsZoomed)
{
    Add({20, 80, 20, 60});
    diagram.SetScaleRatio({1.5, 1.5});
    int heard = 0;
    window.on[ZYLM_DIAGRAM_POS_SIZE_CHANGED] = [&](HWND, WPARAM, LPARAM) {
        CString text;
        // Saving while zoomed must not be announced as another move. The limit of 10 ends the
        // recursion if it is, so that the test fails instead of never returning.
        if (heard++ < 10)
            diagram.SaveToBuffer(text);
        return 0;
    };
    Drag(control, {40, 40}, {80, 120});
    EXPECT_EQ(heard, 1);
}

TEST_F(ZynDiagramTest, ZoomingChangesNothingThatIsSaved)
{
    Add({20, 80, 20, 60}).AddTextData(u"Stage", CZynColor(0, 0, 0));
    CString before;
    diagram.SaveToBuffer(before);
    // Each zoom starts from the one before, so rounding errors would add up from step to step if
    // places and fonts were worked out from the zoomed ones.
    for (double zoom = 1.1; zoom < 4; zoom += 0.1) {
        diagram.SetScaleRatio({zoom, zoom});
        CString text;
        diagram.SaveToBuffer(text);
        ASSERT_EQ(text, before) << zoom;
    }
}

TEST_F(ZynDiagramTest, ScrollBarsThatComeWhileItIsSavedArePainted)
{
    struct Control : CZynDiagramVisualContainerCtrl {
        LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override
        {
            frames += message == WM_NCPAINT;
            return CZynDiagramVisualContainerCtrl::WindowProc(message, wParam, lParam);
        }
        int frames = 0;
    } zoomed;
    zoomed.CreateCtrl(CRect(0, 0, 400, 300), CWnd::FromHandle(window), 8);
    CZynVisualContainer& container = *zoomed.GetVisualContainer();
    container.EnableScrollBars(TRUE);
    auto* shape = new CZynDiagramShape;
    container.AddObject(shape);
    container.SetScaleRatio({0.5, 0.5});
    zoomed.RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_FRAME | RDW_UPDATENOW);
    zoomed.frames = 0;
    // The count was reset after everything had been painted. A shape that reaches to 500 needs a
    // scroll bar in a window of 400, and the new frame has to show up as WM_NCPAINT.
    shape->SetRect({300, 500, 20, 60});
    CString text;
    container.SaveToBuffer(text);
    zoomed.UpdateWindow();
    EXPECT_GT(zoomed.frames, 0);
    zoomed.DestroyWindow();
}

TEST_F(ZynDiagramTest, AStoredTextIsAsHighAsANewOneInAnyResolution)
{
    CZynDiagramTextDataObject text;
    text.SetTextFormat(CZynTextFormat(u"Segoe UI", -11));
    text.m_nDpi = 96;
    text.OnChangeDPI(144);
    EXPECT_EQ(text.GetDrawnFormat().GetFontSize(), -17); // as the interface's font, not 16.5
}

TEST_F(ZynDiagramTest, ACopyOfALineIsFree)
{
    CZynDiagramShape& a = Add({20, 80, 20, 60});
    CZynDiagramShape& b = Add({100, 160, 20, 60});
    CZynDiagramConnector& line = Join(a, b);
    CZynDiagramConnector copy;
    copy.CopyFrom(line);
    EXPECT_EQ(Points(copy), Points(line));
    EXPECT_FALSE(copy.IsAttached());
}

TEST_F(ZynDiagramTest, ACopiedItemsLineReachesToWhereItLed)
{
    CZynDiagramShape& a = Add({20, 80, 20, 60});
    CZynDiagramConnector& line = Join(a, Add({200, 260, 20, 60}));
    diagram.SetEditMode(TRUE, ZynEditCopyByCtrl);
    diagram.Select(&a, FALSE);
    diagram.Select(&line, TRUE);
    const Way before = Points(line);
    HoldKey(VK_CONTROL);
    Drag(control, {30, 40}, {30, 140});
    ReleaseKey(VK_CONTROL);
    EXPECT_EQ(Points(line), before);
    EXPECT_EQ(line.m_trackers[ZynAnchorFirstPoint].CenterPoint(), before[0]);
    ASSERT_EQ(diagram.GetCount(), 5);
    for (int i = 0; i < diagram.GetCount(); ++i) {
        const auto* copy = DYNAMIC_DOWNCAST(CZynDiagramConnector, diagram.GetAt(i));
        if (copy && copy != &line) {
            EXPECT_EQ(Points(*copy), (Way{before[0] + CZynPoint(0, 100), before[1]}));
        }
    }
}

TEST_F(ZynDiagramTest, TextsStayTextsOnPaper)
{
    Add({20.3, 180.3, 20.3, 60.3}, u"Lantern");
    Add<CZynDiagramTableShape>({20.3, 180.3, 80.3, 160.3}, u"Harbour");
    const std::filesystem::path file = std::filesystem::temp_directory_path() / "diagram-test.pdf";
    const CString path(file.c_str());
    CDC printer;
    ASSERT_TRUE(printer.CreateDC(nullptr, u"PDF file", nullptr, nullptr));
    // This CDC is made by hand and not by the printing of a view, so the flag that CDC::IsPrinting
    // returns is set here.
    printer.m_bPrinting = TRUE;
    const DOCINFO document{sizeof document, u"Test", path, nullptr, 0};
    ASSERT_GT(::StartDocW(printer, &document), 0);
    ::StartPage(printer);
    EXPECT_TRUE(control.DoPrint(&printer, nullptr));
    ::EndPage(printer);
    ::EndDoc(printer);
    std::string text(1000, 0);
    // Words are found only where the page holds real text; letters drawn as a picture would leave
    // nothing to find. The "-" sends the result to the pipe.
    FILE* reader = popen(("pdftotext '" + file.string() + "' -").c_str(), "r");
    text.resize(fread(text.data(), 1, text.size(), reader));
    pclose(reader);
    std::filesystem::remove(file);
    EXPECT_NE(text.find("Lantern"), text.npos);
    EXPECT_NE(text.find("Harbour"), text.npos);
}

}
