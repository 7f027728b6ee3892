#pragma once
// Objects for the trackbar, the progress bar and the up-down control.

#include "platform/controls/RangeControls.h"
#include "platform/mfc/Wnd.h"

class CSliderCtrl : public CWnd
{
    DECLARE_DYNAMIC(CSliderCtrl)

public:
    virtual BOOL Create(DWORD style, const RECT& rect, CWnd* parentWnd, UINT id);

    int GetPos() const { return int(SendMessage(TBM_GETPOS)); }
    void SetPos(int pos) { SendMessage(TBM_SETPOS, TRUE, pos); }
    int GetRangeMin() const { return int(SendMessage(TBM_GETRANGEMIN)); }
    int GetRangeMax() const { return int(SendMessage(TBM_GETRANGEMAX)); }
    void GetRange(int& min, int& max) const
    {
        min = GetRangeMin();
        max = GetRangeMax();
    }
    void SetRangeMin(int min, BOOL redraw = FALSE) { SendMessage(TBM_SETRANGEMIN, WPARAM(redraw), min); }
    void SetRangeMax(int max, BOOL redraw = FALSE) { SendMessage(TBM_SETRANGEMAX, WPARAM(redraw), max); }
    void SetRange(int min, int max, BOOL redraw = FALSE)
    {
        SetRangeMin(min, redraw);
        SetRangeMax(max, redraw);
    }
    void GetSelection(int& min, int& max) const
    {
        min = int(SendMessage(TBM_GETSELSTART));
        max = int(SendMessage(TBM_GETSELEND));
    }
    void SetSelection(int min, int max)
    {
        SendMessage(TBM_SETSELSTART, FALSE, min);
        SendMessage(TBM_SETSELEND, TRUE, max);
    }
    void ClearSel(BOOL redraw = FALSE) { SendMessage(TBM_CLEARSEL, WPARAM(redraw)); }
    UINT GetNumTics() const { return UINT(SendMessage(TBM_GETNUMTICS)); }
    int GetTic(int tic) const { return int(SendMessage(TBM_GETTIC, WPARAM(tic))); }
    int GetTicPos(int tic) const { return int(SendMessage(TBM_GETTICPOS, WPARAM(tic))); }
    BOOL SetTic(int tic) { return BOOL(SendMessage(TBM_SETTIC, 0, tic)); }
    void SetTicFreq(int freq) { SendMessage(TBM_SETTICFREQ, WPARAM(freq)); }
    void ClearTics(BOOL redraw = FALSE) { SendMessage(TBM_CLEARTICS, WPARAM(redraw)); }
    int GetPageSize() const { return int(SendMessage(TBM_GETPAGESIZE)); }
    int SetPageSize(int size) { return int(SendMessage(TBM_SETPAGESIZE, 0, size)); }
    int GetLineSize() const { return int(SendMessage(TBM_GETLINESIZE)); }
    int SetLineSize(int size) { return int(SendMessage(TBM_SETLINESIZE, 0, size)); }
    void GetThumbRect(LPRECT lprc) const { SendMessage(TBM_GETTHUMBRECT, 0, LPARAM(lprc)); }
    void GetChannelRect(LPRECT lprc) const { SendMessage(TBM_GETCHANNELRECT, 0, LPARAM(lprc)); }
    int GetThumbLength() const { return int(SendMessage(TBM_GETTHUMBLENGTH)); }
    void SetThumbLength(int length) { SendMessage(TBM_SETTHUMBLENGTH, WPARAM(length)); }
};

class CProgressCtrl : public CWnd
{
    DECLARE_DYNAMIC(CProgressCtrl)

public:
    virtual BOOL Create(DWORD style, const RECT& rect, CWnd* parentWnd, UINT id);

    int GetPos() const { return int(SendMessage(PBM_GETPOS)); }
    int SetPos(int pos) { return int(SendMessage(PBM_SETPOS, WPARAM(pos))); }
    int OffsetPos(int pos) { return int(SendMessage(PBM_DELTAPOS, WPARAM(pos))); }
    void GetRange(int& lower, int& upper) const
    {
        PBRANGE range{};
        SendMessage(PBM_GETRANGE, 0, LPARAM(&range));
        lower = range.iLow;
        upper = range.iHigh;
    }
    void SetRange32(int lower, int upper) { SendMessage(PBM_SETRANGE32, WPARAM(lower), upper); }
    void SetRange(short lower, short upper) { SetRange32(lower, upper); }
    int SetStep(int step) { return int(SendMessage(PBM_SETSTEP, WPARAM(step))); }
    int StepIt() { return int(SendMessage(PBM_STEPIT)); }
    BOOL SetMarquee(BOOL marqueeMode, int interval)
    {
        return BOOL(SendMessage(PBM_SETMARQUEE, WPARAM(marqueeMode), interval));
    }
    int SetState(int state) { return int(SendMessage(PBM_SETSTATE, WPARAM(state))); }
    int GetState() const { return int(SendMessage(PBM_GETSTATE)); }
};

class CSpinButtonCtrl : public CWnd
{
    DECLARE_DYNAMIC(CSpinButtonCtrl)

public:
    virtual BOOL Create(DWORD style, const RECT& rect, CWnd* parentWnd, UINT id);

    CWnd* GetBuddy() const { return CWnd::FromHandle(HWND(SendMessage(UDM_GETBUDDY))); }
    CWnd* SetBuddy(CWnd* wndBuddy)
    {
        return CWnd::FromHandle(HWND(SendMessage(UDM_SETBUDDY, WPARAM(wndBuddy->GetSafeHwnd()))));
    }
    int GetPos32(BOOL* lpbError = nullptr) const { return int(SendMessage(UDM_GETPOS32, 0, LPARAM(lpbError))); }
    int SetPos32(int pos) { return int(SendMessage(UDM_SETPOS32, 0, pos)); }
    int GetPos() const { return int(SendMessage(UDM_GETPOS)); }
    int SetPos(int pos) { return int(SendMessage(UDM_SETPOS, 0, MAKELPARAM(pos, 0))); }
    void SetRange32(int lower, int upper) { SendMessage(UDM_SETRANGE32, WPARAM(lower), upper); }
    void SetRange(short lower, short upper) { SetRange32(lower, upper); }
    void GetRange32(int& lower, int& upper) const { SendMessage(UDM_GETRANGE32, WPARAM(&lower), LPARAM(&upper)); }
    void GetRange(int& lower, int& upper) const { GetRange32(lower, upper); }
    int GetBase() const { return int(SendMessage(UDM_GETBASE)); }
    int SetBase(int base) { return int(SendMessage(UDM_SETBASE, WPARAM(base))); }
    BOOL SetAccel(int accel, UDACCEL* accelerations)
    {
        return BOOL(SendMessage(UDM_SETACCEL, WPARAM(accel), LPARAM(accelerations)));
    }
};
