/*
 * Puts two calculators, an edit with a calculator button and four duration fields on a child
 * window that covers the page. The constructor gives them their values and creates them; a timer
 * then opens the edit's calculator and moves the focus to the first duration field. The host
 * deletes itself once its window is destroyed.
 */
#include "controls/ZynCalculatorPopup.h"
#include "controls/ZynDurationCtrl.h"
#include "controls/ZynEdit.h"
#include "core/ZynCommonTools.h"
#include "gallery/Board.h"

// The calculator as a control, with and without more keys, and below an edit; fields for spans of time.
namespace
{

class Host : public CWnd
{
public:
    explicit Host(CWnd* parent)
    {
        CRect client;
        parent->GetClientRect(client);
        Create(AfxRegisterWndClass(0, nullptr, ::GetSysColorBrush(COLOR_BTNFACE)), nullptr,
               WS_CHILD | WS_VISIBLE | WS_CLIPCHILDREN, client, parent, 1);
        // The key acts on the value before it, so 1234.5 must be set first to be added to the
        // memory.
        m_Plain.SetValue(1234.5);
        m_Plain.PressKey(CZynCalculator::MemoryAdd);
        m_Plain.m_bBorder = TRUE;
        m_Plain.Create(this, Place(12, 12, 190, 200), 2);
        CList<UINT, UINT> functions;
        // Relies on the functions from Sine to Pi having consecutive numbers; one added between
        // them gets a key here too.
        for (UINT function = CZynCalculator::Sine; function <= CZynCalculator::Pi; ++function)
            functions.AddTail(function);
        m_Full.SetExtendedCommands(functions);
        CStringList commands;
        commands.AddTail(u"&VAT");
        m_Full.SetUserCommands(commands);
        // The square root of -1 isn't a real number, so this shows what the calculator displays
        // when it can't give a result.
        m_Full.SetValue(-1);
        m_Full.PressKey(CZynCalculator::SquareRoot);
        m_Full.Create(this, Place(214, 12, 240, 290), 3);
        m_Edit.EnableCalculatorButton();
        m_Edit.CreateEx(0, u"Edit", u"12.5", WS_CHILD | WS_VISIBLE | WS_BORDER | ES_AUTOHSCROLL,
                        Place(466, 12, 120, 22), this, 4);
        m_Edit.SetFont(CZynCommonTools::GetRegularFont(this));
        for (int i = 0; i < 4; ++i) {
            CZynDurationCtrl& duration = m_Durations[i];
            // Each field differs in something: the first has everything on, the second lacks the
            // spin button and the first part, the third has no automatic size, and the fourth is
            // disabled. The last two also leave out the last part.
            duration.SetValue(i == 0 ? 12 : 120, 3, 45, 7);
            duration.m_bSpin = i != 1;
            duration.m_bAutoSize = i != 2;
            duration.SetFields(i != 1, TRUE, i < 2);
            // Fields are 160 wide and 172 apart, so the fourth ends at 688 on a page of 700.
            duration.Create(WS_CHILD | WS_VISIBLE | WS_TABSTOP | WS_BORDER | (i == 3 ? WS_DISABLED : 0),
                            Place(12 + 172 * i, 322, 160, 24), this, 10 + i);
            duration.SetFont(CZynCommonTools::GetRegularFont(this));
        }
        SetTimer(1, 100, nullptr);
    }

protected:
    void PostNcDestroy() override { delete this; }
    LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override
    {
        if (message == WM_TIMER) {
            KillTimer(1);
            m_Edit.OnBrowse();
            m_Durations[0].SetFocus();
            return 0;
        }
        return CWnd::WindowProc(message, wParam, lParam);
    }

private:
    CRect Place(int x, int y, int width, int height)
    {
        return CZynCommonTools::ScaleRectByDpi(CRect(CPoint(x, y), CSize(width, height)), this);
    }

    CZynCalculator m_Plain, m_Full;
    CZynEdit m_Edit;
    CZynDurationCtrl m_Durations[4];
};

gallery::ThemedPages pages(u"Calculators", gallery::Show<Host>, 700, 360);

}
