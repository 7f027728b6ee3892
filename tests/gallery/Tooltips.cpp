/*
 * Puts five tooltips on screen at fixed places and leaves them there, without a mouse over
 * anything. The constructor loads the folder picture and starts a timer; its tick runs Show for
 * each entry of m_tips. While a tip is set up it asks this window for the size of its picture and
 * for the drawing, and WindowProc answers with the help of m_shown.
 */
#include <cstring>

#include "controls/ZynToolTipCtrl.h"
#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "gallery/Board.h"
#include "gallery/SvgPictures.h"
#include "svg/ZynSVGImage.h"

// Tooltips that stay: a plain one, some with a description, and the system's balloon.
namespace
{

// One tip with its texts, colours and window. The place is in unscaled client units, and a null
// description or footer means there is none. The control is given the address of look, so both
// live in the same object.
struct Tip {
    CPoint place;
    LPCTSTR label, description, footer;
    bool hasImage;
    CZynToolTipParams look;
    CZynToolTipCtrl control{nullptr};
};

class Host : public gallery::Board
{
public:
    explicit Host(CWnd* parent) : gallery::Board(parent, COLOR_WINDOW, 0)
    {
        m_folder.LoadFromBuffer(gallery::Folder, UINT(std::strlen(gallery::Folder)));
        SetTimer(1, 50, nullptr); // the window gets its place first
    }

protected:
    LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override
    {
        // The answer depends on the tip that Show is working on, so tips without a picture fall
        // through to the default handling.
        if (message == ZYLM_GET_TOOLTIP_IMAGE_SIZE && m_shown && m_shown->hasImage) {
            *reinterpret_cast<CSize*>(lParam) = CSize(CZynCommonTools::ScalePointByDpi(32, 32, this));
            return TRUE;
        }
        // The device context comes in wParam and the rectangle to fill in lParam.
        if (message == ZYLM_ON_DRAW_TOOLTIP_IMAGE) {
            m_folder.Draw(CDC::FromHandle(HDC(wParam)), *reinterpret_cast<CRect*>(lParam));
            return TRUE;
        }
        if (message == WM_TIMER) {
            // Stops the timer first, so the tips are created once.
            KillTimer(1);
            for (Tip& tip : m_tips)
                Show(tip);
            return 0;
        }
        return CWnd::WindowProc(message, wParam, lParam);
    }

private:
    void Show(Tip& tip)
    {
        // Set before the control is created, because the size request can come during any of the
        // calls below.
        m_shown = &tip;
        tip.look.m_bScaleByDpi = TRUE;
        tip.control.SetParams(&tip.look);
        tip.control.Create(this, TTS_ALWAYSTIP | TTS_NOPREFIX);
        const bool isMirrored = GetExStyle() & WS_EX_LAYOUTRTL; // then the place is the tip's other corner
        tip.control.ModifyStyleEx(0, isMirrored ? WS_EX_LAYOUTRTL : 0);
        // The system's balloon has a title of its own, so the label goes there and the description
        // becomes the tool text. The maximum width makes that text wrap.
        if (tip.look.m_bBalloonTooltip) {
            tip.control.SetTitle(TTI_INFO, tip.label);
            tip.control.SetMaxTipWidth(CZynCommonTools::ScaleByDpi(240, this));
        }
        TOOLINFO tool{};
        tool.cbSize = sizeof(tool);
        // A tracked tip stays until it is switched off, and absolute placing puts it at exactly
        // the given point.
        tool.uFlags = TTF_TRACK | TTF_ABSOLUTE;
        tool.hwnd = m_hWnd;
        tool.lpszText = const_cast<LPWSTR>(tip.look.m_bBalloonTooltip ? tip.description : tip.label);
        tip.control.SendMessage(TTM_ADDTOOLW, 0, LPARAM(&tool));
        // Scaled as client units first and converted afterwards, since tracking expects screen
        // coordinates.
        CPoint place(CZynCommonTools::ScalePointByDpi(tip.place.x, tip.place.y, this));
        ClientToScreen(&place);
        if (isMirrored)
            place.x -= CZynCommonTools::ScaleByDpi(220, this);
        if (tip.description)
            tip.control.SetDescription(tip.description);
        if (tip.footer)
            tip.control.SetFooter(tip.footer);
        if (!tip.look.m_bBalloonTooltip)
            tip.control.SetLocation(place);
        // The position is sent before the tip is activated, so it doesn't appear elsewhere first.
        tip.control.SendMessage(TTM_TRACKPOSITION, 0, MAKELPARAM(place.x, place.y));
        tip.control.SendMessage(TTM_TRACKACTIVATE, TRUE, LPARAM(&tool));
    }

    CZynSVGImage m_folder;
    Tip* m_shown = nullptr;
    Tip m_tips[5] = {
        {{20, 20}, u"Save (Ctrl+S)", nullptr, nullptr, false, {}},
        {{20, 64},
         u"Open",
         u"Opens a document from this computer or from the network. Recent ones are listed at the right.",
         nullptr,
         true,
         {}},
        {{20, 190},
         u"Format Painter",
         u"Copies the look of one place and gives it to another.",
         u"Press F1 for more help.",
         false,
         {}},
        {{300, 64},
         u"Night",
         u"A program may bring colours of its own, with a line below the label.",
         nullptr,
         true,
         {.m_clrFill = RGB(38, 50, 72),
          .m_clrFillGradient = RGB(58, 78, 112),
          .m_clrText = RGB(240, 244, 250),
          .m_clrBorder = RGB(92, 120, 166),
          .m_bDrawSeparator = TRUE}},
        {{300, 190},
         u"Caps Lock is on",
         u"This may make you type your password wrongly.",
         nullptr,
         false,
         {.m_bBalloonTooltip = TRUE}},
    };
};

}

static gallery::Page page(
    u"Tooltips", [](HWND window) { new Host(CWnd::FromHandle(window)); }, 580, 320);
