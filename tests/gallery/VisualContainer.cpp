// A container of visual objects: cards whose values move, an edit box among them. Edited with the mouse and the arrow
// keys, zoomed with Ctrl and the wheel.

#include <cmath>
#include <filesystem>

#include "controls/ZynButton.h"
#include "core/ZynSystemInfo.h"
#include "gallery/Board.h"
#include "visual/ZynEditVisualObject.h"
#include "visual/ZynVisualContainer.h"
#include "visual/ZynVisualContainerCtrl.h"

namespace
{

// A card with a name and a bar that shows a value from 0 to 100. A click sets the value from the
// mouse position.
class Card : public CZynBaseVisualObject
{
    DECLARE_DYNCREATE(Card)

public:
    Card()
    {
        // This is the data object at index 0, which the value calls and OnDraw rely on.
        AddData(new CZynVisualDataObject);
        m_bInteractive = TRUE;
        m_effect.m_nType = CZynVisualEffect::Shadow;
        m_effect.m_color = CZynColor(0, 0, 0, 0.35);
        m_effect.m_bVertical = TRUE;
    }

    double GetValueSpan(int) override { return 100; }
    CZynSize GetMinSize() override { return {60 * GetScale(), 30 * GetScale()}; }
    // A field added to Card that should survive copying has to be carried over here as well. The
    // constructor has already given the copy its own data object.
    CZynBaseVisualObject* CreateCopy() const override
    {
        auto* copy = new Card;
        copy->CopyFrom(*this);
        copy->m_strName = m_strName;
        copy->m_brFill = m_brFill;
        copy->m_effect = m_effect;
        return copy;
    }
    BOOL OnMouseDown(int button, const CZynPoint& point) override
    {
        // Returning FALSE leaves the click to the container, which needs it to select and move
        // cards while editing.
        if (IsEditMode() || button != ZynMouseLeft)
            return FALSE;
        // A click 40 units from the left of a card 160 wide gives 40 / 160 * 100 = 25.
        SetValue((point.x - m_rect.left) / m_rect.Width() * 100, 0, 60);
        return TRUE;
    }
    BOOL GetToolTip(const CZynPoint&, CString& text, CString& description) override
    {
        text = m_strName;
        description.Format(u"%.0f percent", GetDataValue(0));
        return TRUE;
    }

    // Draws in two parts: shadow, face and name are static, the bar is dynamic. The bits are
    // tested separately, so one call may ask for either part or both.
    void OnDraw(CZynGraphicsManager* manager, const CZynRect&, DWORD passes) override
    {
        // Joins screen scaling and zoom in one factor. Lengths below are multiples of it, so the
        // card keeps its proportions.
        const double unit = ScaleDoubleByDpi(this, 1) * GetScale();
        const BOOL isDark = CZynColor(SystemInfo().m_clrBarFace).IsDark();
        if (passes & ZynDrawStatic) {
            const CZynRoundedRect face(m_rect, 6 * unit, 6 * unit);
            if (m_bDrawEffects) {
                // No layer may be available, and then the card is drawn without a shadow. The
                // layers are flushed before the face is drawn, so the face covers the shadow.
                if (CZynGraphicsManager* shadow = manager->AddOffscreenLayer(CreateEffectLayer(m_effect, m_rect)))
                    shadow->FillRoundedRectangle(face, m_effect.m_color);
                manager->FlushOffscreenLayers();
            }
            manager->FillRoundedRectangle(face, isDark ? CZynColor(RGB(58, 60, 66)) : CZynColor(1, 1, 1));
            CZynRect title = m_rect;
            title.DeflateRect(12 * unit, 8 * unit);
            CZynTextFormat format(u"Segoe UI", float(13 * unit), FW_SEMIBOLD);
            format.SetTrimming(TRUE);
            manager->DrawText(m_strName, title, format,
                              isDark ? CZynColor(RGB(235, 236, 240)) : CZynColor(0.2, 0.2, 0.24));
        }
        if (passes & ZynDrawDynamic) {
            // The track is 6 units high and rounded by 3, which makes its ends half circles.
            CZynRect track(m_rect.left + 12 * unit, m_rect.right - 12 * unit, m_rect.bottom - 18 * unit,
                           m_rect.bottom - 12 * unit);
            manager->FillRoundedRectangle({track, 3 * unit, 3 * unit},
                                          isDark ? CZynColor(RGB(84, 87, 95)) : CZynColor(RGB(228, 230, 235)));
            // Uses the shown value, not the data value that the tooltip reads. With a unit of 1, a
            // card 160 wide has a track of 136, and a value of 50 fills 68 of it.
            track.right = track.left + track.Width() * m_arData[0]->GetShownValue() / 100;
            // A bar of one pixel or less is left out.
            if (track.Width() > 1)
                manager->FillRoundedRectangle({track, 3 * unit, 3 * unit}, m_brFill);
        }
    }
};
IMPLEMENT_DYNCREATE(Card, CZynBaseVisualObject)

class Container : public CZynVisualContainer
{
    DECLARE_DYNCREATE(Container)

public:
    // Supplies the object for insert mode, which the New object button turns on.
    CZynBaseVisualObject* CreateNewObject(const CZynPoint&) override
    {
        auto* card = new Card;
        card->m_strName = u"New";
        card->SetFillBrush(CZynColor(RGB(196, 80, 140)));
        return card;
    }
};
IMPLEMENT_DYNCREATE(Container, CZynVisualContainer)

class Host : public gallery::Board
{
public:
    explicit Host(CWnd* parent) : gallery::Board(parent)
    {
        const LPCTSTR texts[] = {u"Edit", u"New object", u"Move values", u"Save picture", u"Theme"};
        // The buttons get ids 1 to 5 in the order of the texts, and OnCommand switches on those
        // numbers.
        for (int i = 0; i < 5; ++i) {
            m_buttons[i].useTheme = TRUE;
            m_buttons[i].Create(texts[i], WS_CHILD | WS_VISIBLE | WS_TABSTOP,
                                CRect(CPoint(S(12 + i * 118), S(10)), CSize(S(110), S(26))), this, UINT(1 + i));
            m_buttons[i].SetFont(CZynCommonTools::GetRegularFont(this));
        }
        CRect client;
        GetClientRect(client);
        client.DeflateRect(S(12), S(46), S(12), S(12));
        m_control.m_bToolTips = TRUE;
        // The class is named before the control is created, so that the container it makes is the
        // one with CreateNewObject above.
        m_control.m_pContainerClass = RUNTIME_CLASS(Container);
        m_control.CreateCtrl(client, this, 10);
        Fill(*m_control.GetVisualContainer());
    }

protected:
    BOOL OnCommand(WPARAM wParam, LPARAM) override
    {
        CZynVisualContainer& container = *m_control.GetVisualContainer();
        switch (LOWORD(wParam)) {
        case 1:
            // Flips the mode first; the caption is then read from the new state and offers the way
            // back, so it says Use while editing.
            container.SetEditMode(!container.m_bEditMode,
                                  ZynEditGrid | ZynEditSnapToGrid | ZynEditArrowKeys | ZynEditCopyByCtrl);
            m_buttons[0].SetWindowText(container.m_bEditMode ? u"Use" : u"Edit");
            break;
        case 2:
            // Inserting belongs to editing, so the button does nothing outside that mode.
            if (container.m_bEditMode)
                container.m_bInsertMode = TRUE;
            break;
        case 3:
            // Adds 37 and wraps at 100: a value of 20 becomes 57, and 89 becomes 26.
            for (int i = 0; i < container.GetCount(); ++i)
                container.GetAt(i)->SetValue(std::fmod(container.GetAt(i)->GetDataValue(0) + 37, 100), 0, 80);
            break;
        case 4: {
            // The picture goes to the user's temporary directory under a fixed name.
            const std::string path = std::filesystem::temp_directory_path() / "container.png";
            m_control.ExportImage2Ex(CString(path.c_str()));
            break;
        }
        case 5: container.EnableVisualManagerColors(!container.m_bVisualManagerColors, TRUE, TRUE); break;
        // Other commands are reported as not handled.
        default: return FALSE;
        }
        return TRUE;
    }

private:
    void Fill(CZynVisualContainer& container)
    {
        const COLORREF colors[] = {RGB(46, 117, 214), RGB(22, 163, 116), RGB(224, 122, 32), RGB(140, 92, 214)};
        const LPCTSTR names[] = {u"Throughput", u"Storage", u"Temperature", u"Requests"};
        for (int i = 0; i < 24; ++i) {
            auto* card = new Card;
            card->m_nId = i + 1;
            card->m_strName = names[i % 4];
            card->SetFillBrush(CZynColor(colors[i % 4]));
            // Six columns and four rows: the card with i = 7 stands in column 1 of row 1, at x =
            // 200 and y = 130.
            const int x = 20 + i % 6 * 180, y = 20 + i / 6 * 110;
            card->SetRect(CRect(S(x), S(y), S(x + 160), S(y + 90)));
            container.AddObject(card);
            // Values run from 20 to 89, so they stay within the span of 100.
            card->SetValue(20 + i * 3);
        }
        auto* edit = new CZynEditVisualObject;
        edit->m_nId = 100;
        edit->SetPrompt(u"Write here");
        // The last row of cards ends at 20 + 3 * 110 + 90 = 440, which leaves a gap of 30 above
        // the edit box.
        edit->SetRect(CRect(S(20), S(470), S(180), S(500)));
        container.AddObject(edit);
        // The cards reach 1080 units to the right, more than the page width of 720, so scrolling
        // is needed to see them.
        container.EnableScrollBars(TRUE);
        container.m_bZoomByWheel = TRUE;
        container.EnableVisualManagerColors(TRUE, FALSE, TRUE);
    }

    CZynButton m_buttons[5];
    CZynVisualContainerCtrl m_control;
};

void Open(HWND window)
{
    static CWinApp app(u"Cards"); // the mouse reaches the container before its message is dispatched
    new Host(CWnd::FromHandle(window));
}

gallery::Page page(u"VisualContainer", Open, 720, 480);

}
