#pragma once
// Objects for the trackbar, the progress bar and the up-down control.

#include "platform/controls/RangeControls.h"
#include "platform/mfc/Wnd.h"

class CSliderCtrl : public CWnd
{
    DECLARE_DYNAMIC(CSliderCtrl)

public:
    virtual BOOL Create(DWORD dwStyle, const RECT& rect, CWnd* pParentWnd, UINT nID);

    int GetPos() const { return int(SendMessage(TBM_GETPOS)); }
    void SetPos(int nPos) { SendMessage(TBM_SETPOS, TRUE, nPos); }
    int GetRangeMin() const { return int(SendMessage(TBM_GETRANGEMIN)); }
    int GetRangeMax() const { return int(SendMessage(TBM_GETRANGEMAX)); }
    void GetRange(int& nMin, int& nMax) const
    {
        nMin = GetRangeMin();
        nMax = GetRangeMax();
    }
    void SetRangeMin(int nMin, BOOL bRedraw = FALSE) { SendMessage(TBM_SETRANGEMIN, WPARAM(bRedraw), nMin); }
    void SetRangeMax(int nMax, BOOL bRedraw = FALSE) { SendMessage(TBM_SETRANGEMAX, WPARAM(bRedraw), nMax); }
    void SetRange(int nMin, int nMax, BOOL bRedraw = FALSE)
    {
        SetRangeMin(nMin, bRedraw);
        SetRangeMax(nMax, bRedraw);
    }
    void GetSelection(int& nMin, int& nMax) const
    {
        nMin = int(SendMessage(TBM_GETSELSTART));
        nMax = int(SendMessage(TBM_GETSELEND));
    }
    void SetSelection(int nMin, int nMax)
    {
        SendMessage(TBM_SETSELSTART, FALSE, nMin);
        SendMessage(TBM_SETSELEND, TRUE, nMax);
    }
    void ClearSel(BOOL bRedraw = FALSE) { SendMessage(TBM_CLEARSEL, WPARAM(bRedraw)); }
    UINT GetNumTics() const { return UINT(SendMessage(TBM_GETNUMTICS)); }
    int GetTic(int nTic) const { return int(SendMessage(TBM_GETTIC, WPARAM(nTic))); }
    int GetTicPos(int nTic) const { return int(SendMessage(TBM_GETTICPOS, WPARAM(nTic))); }
    BOOL SetTic(int nTic) { return BOOL(SendMessage(TBM_SETTIC, 0, nTic)); }
    void SetTicFreq(int nFreq) { SendMessage(TBM_SETTICFREQ, WPARAM(nFreq)); }
    void ClearTics(BOOL bRedraw = FALSE) { SendMessage(TBM_CLEARTICS, WPARAM(bRedraw)); }
    int GetPageSize() const { return int(SendMessage(TBM_GETPAGESIZE)); }
    int SetPageSize(int nSize) { return int(SendMessage(TBM_SETPAGESIZE, 0, nSize)); }
    int GetLineSize() const { return int(SendMessage(TBM_GETLINESIZE)); }
    int SetLineSize(int nSize) { return int(SendMessage(TBM_SETLINESIZE, 0, nSize)); }
    void GetThumbRect(LPRECT lprc) const { SendMessage(TBM_GETTHUMBRECT, 0, LPARAM(lprc)); }
    void GetChannelRect(LPRECT lprc) const { SendMessage(TBM_GETCHANNELRECT, 0, LPARAM(lprc)); }
    int GetThumbLength() const { return int(SendMessage(TBM_GETTHUMBLENGTH)); }
    void SetThumbLength(int nLength) { SendMessage(TBM_SETTHUMBLENGTH, WPARAM(nLength)); }
};

class CProgressCtrl : public CWnd
{
    DECLARE_DYNAMIC(CProgressCtrl)

public:
    virtual BOOL Create(DWORD dwStyle, const RECT& rect, CWnd* pParentWnd, UINT nID);

    int GetPos() const { return int(SendMessage(PBM_GETPOS)); }
    int SetPos(int nPos) { return int(SendMessage(PBM_SETPOS, WPARAM(nPos))); }
    int OffsetPos(int nPos) { return int(SendMessage(PBM_DELTAPOS, WPARAM(nPos))); }
    void GetRange(int& nLower, int& nUpper) const
    {
        PBRANGE range{};
        SendMessage(PBM_GETRANGE, 0, LPARAM(&range));
        nLower = range.iLow;
        nUpper = range.iHigh;
    }
    void SetRange32(int nLower, int nUpper) { SendMessage(PBM_SETRANGE32, WPARAM(nLower), nUpper); }
    void SetRange(short nLower, short nUpper) { SetRange32(nLower, nUpper); }
    int SetStep(int nStep) { return int(SendMessage(PBM_SETSTEP, WPARAM(nStep))); }
    int StepIt() { return int(SendMessage(PBM_STEPIT)); }
    BOOL SetMarquee(BOOL fMarqueeMode, int nInterval)
    {
        return BOOL(SendMessage(PBM_SETMARQUEE, WPARAM(fMarqueeMode), nInterval));
    }
    int SetState(int iState) { return int(SendMessage(PBM_SETSTATE, WPARAM(iState))); }
    int GetState() const { return int(SendMessage(PBM_GETSTATE)); }
};

class CSpinButtonCtrl : public CWnd
{
    DECLARE_DYNAMIC(CSpinButtonCtrl)

public:
    virtual BOOL Create(DWORD dwStyle, const RECT& rect, CWnd* pParentWnd, UINT nID);

    CWnd* GetBuddy() const { return CWnd::FromHandle(HWND(SendMessage(UDM_GETBUDDY))); }
    CWnd* SetBuddy(CWnd* pWndBuddy)
    {
        return CWnd::FromHandle(HWND(SendMessage(UDM_SETBUDDY, WPARAM(pWndBuddy->GetSafeHwnd()))));
    }
    int GetPos32(BOOL* lpbError = nullptr) const { return int(SendMessage(UDM_GETPOS32, 0, LPARAM(lpbError))); }
    int SetPos32(int nPos) { return int(SendMessage(UDM_SETPOS32, 0, nPos)); }
    int GetPos() const { return int(SendMessage(UDM_GETPOS)); }
    int SetPos(int nPos) { return int(SendMessage(UDM_SETPOS, 0, MAKELPARAM(nPos, 0))); }
    void SetRange32(int nLower, int nUpper) { SendMessage(UDM_SETRANGE32, WPARAM(nLower), nUpper); }
    void GetRange32(int& lower, int& upper) const { SendMessage(UDM_GETRANGE32, WPARAM(&lower), LPARAM(&upper)); }
    int GetBase() const { return int(SendMessage(UDM_GETBASE)); }
    int SetBase(int nBase) { return int(SendMessage(UDM_SETBASE, WPARAM(nBase))); }
    BOOL SetAccel(int nAccel, UDACCEL* pAccel)
    {
        return BOOL(SendMessage(UDM_SETACCEL, WPARAM(nAccel), LPARAM(pAccel)));
    }
};
