/*
 * Fills one gallery page with date and time controls, created in the constructor of Host as
 * children of that page. Coordinates are written unscaled and pass through Place, which fits them
 * to the DPI of the window. The popup comes later: the constructor ends by starting a timer, and
 * WindowProc opens the popup at the first tick.
 */
#include <memory>

#include "controls/ZynCalendar.h"
#include "controls/ZynDateTimeCtrl.h"
#include "controls/ZynDateTimeListPopup.h"
#include "controls/ZynMaskEdit.h"
#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "gallery/Board.h"

// Calendars, date pickers and edits with a mask.
namespace
{

class Host : public gallery::Board
{
public:
    explicit Host(CWnd* parent) : gallery::Board(parent, COLOR_BTNFACE, 0)
    {
        m_single.Create(WS_CHILD | WS_VISIBLE | WS_BORDER, Place(12, 12, 190, 190), this, 10);
        m_single.EnableTodayButton();

        m_range.EnableMultipleSelection(TRUE);
        m_range.EnableWeekNumbers();
        m_range.Create(WS_CHILD | WS_VISIBLE | WS_BORDER, Place(216, 12, 400, 190), this, 11);
        const COleDateTime today = COleDateTime::GetCurrentTime();
        // The range starts at the current time and ends five days later, so the marked days differ
        // with the day of the run.
        m_range.SelectRange(today, today + COleDateTimeSpan(5, 0, 0, 0), FALSE, TRUE);

        m_phone.CreateEx(WS_EX_CLIENTEDGE, u"Edit", u"", WS_CHILD | WS_VISIBLE, Place(12, 214, 150, 22), this, 12);
        m_phone.SetFont(CZynCommonTools::GetRegularFont(this));
        // Mask and template line up character by character, 15 in each: a d stands over an
        // underscore to be filled, a blank over a fixed character such as a bracket or a hyphen.
        m_phone.SetMask(u" ddd  ddd dd dd", u"(___) ___-__-__", u' ');
        // The last two places hold the blank that SetMask was given for empty places, so the
        // number looks half typed.
        m_phone.SetWindowText(u"(555) 010-12-  ");

        AddPicker(CZynDateTimeCtrl::ShowDate | CZynDateTimeCtrl::DropButton, 180);
        AddPicker(CZynDateTimeCtrl::ShowTime | CZynDateTimeCtrl::ShowSeconds | CZynDateTimeCtrl::SpinButton, 300);
        AddPicker(0xDF, 430);

        m_wheels.CreateControl(this, Place(12, 250, 300, 150), 13);
        m_wheels.SetMonthFormat(CZynDateTimeCtrl::LongMonth);
        SetTimer(1, 100, nullptr);
        SendMessageToDescendants(ZYLM_ONSETCONTROLVMMODE, TRUE);
    }

protected:
    LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override
    {
        if (message == WM_TIMER) { // popups open over a window that is shown
            // Without this the timer would go on and open another popup every 100 ms.
            KillTimer(1);
            CZynDateTimeListParams params;
            params.bLargeFont = FALSE;
            params.bShowToday = TRUE;
            // Just the corner is used, hence the zero size. It is turned into screen coordinates
            // before Create gets it.
            CRect place = Place(330, 250, 0, 0);
            ClientToScreen(place);
            const COleDateTime value(2024, 5, 17, 9, 30, 0);
            (new CZynDateTimeListPopup(&value, &params, nullptr))->Create(this, place.left, place.top, nullptr);
        }
        return CWnd::WindowProc(message, wParam, lParam);
    }

private:
    void AddPicker(int options, int x)
    {
        // The picker joins m_pickers last, so the size used for its id doesn't count it yet: the
        // three pickers get 20, 21 and 22. The vector holds pointers, so a picker keeps its
        // address when the vector grows.
        auto picker = std::make_unique<CZynDateTimeCtrl>();
        picker->SetState(WORD(options), 0x1BF);
        picker->SetSpinBorderless();
        picker->Create(u"", WS_CHILD | WS_VISIBLE | WS_BORDER, Place(x, 214, 100, 22), this,
                       UINT(20 + m_pickers.size()));
        picker->SetFont(CZynCommonTools::GetRegularFont(this));
        m_pickers.push_back(std::move(picker));
    }

    CRect Place(int x, int y, int width, int height)
    {
        return CZynCommonTools::ScaleRectByDpi(CRect(CPoint(x, y), CSize(width, height)), this);
    }

    CZynCalendar m_single, m_range;
    CZynMaskEdit m_phone;
    CZynDateTimeList m_wheels;
    std::vector<std::unique_ptr<CZynDateTimeCtrl>> m_pickers;
};

gallery::ThemedPages pages(u"Dates", gallery::Show<Host>, 640, 480);

}
