#pragma once
#include <memory>

#include "bars/toolbars/ZynToolbarButton.h"

class CZynDateTimeCtrl;

// The system's picker on a toolbar. What is clicked in the open calendar is told once, when that closes.
class CZynDateTimeCtrlWin : public CDateTimeCtrl
{
    DECLARE_DYNAMIC(CZynDateTimeCtrlWin)

protected:
    afx_msg void OnDateTimeChange(NMHDR* header, LRESULT* result);
    afx_msg void OnDropDown(NMHDR* header, LRESULT* result);
    afx_msg void OnCloseUp(NMHDR* header, LRESULT* result);
    DECLARE_MESSAGE_MAP()

private:
    void NotifyOwner();

    BOOL m_bDroppedDown = FALSE;
};

// A date or a time on a toolbar. All buttons of the command show the same one; the frame gets the command when the user
// changes it.
class CZynToolbarDateTimeCtrl : public CZynToolbarButton
{
    DECLARE_SERIAL(CZynToolbarDateTimeCtrl)

public:
    static constexpr DWORD ListStyle = 0x1000; // beside the DTS_ bits; the themed control drops a list of values

    CZynToolbarDateTimeCtrl();
    explicit CZynToolbarDateTimeCtrl(UINT id, int image = NoImage, DWORD style = 0, int width = 0); // 0: the usual one
    ~CZynToolbarDateTimeCtrl() override;

    BOOL SetTime(const CTime* time); // null: none; FALSE: there is no window, or it refuses the time
    BOOL HasTime() const { return !m_bNoValue; }
    const COleDateTime& GetDateTime() const { return m_Value; } // the last one, when there is none
    CWnd* GetDateTimeWnd() const { return m_pWnd.get(); }

    virtual CZynDateTimeCtrlWin* CreateDateTimeCtrl(CWnd* parent, const CRect& rect); // the caller's; null: refused
    virtual CZynDateTimeCtrl* CreateThemedDateTimeCtrl(CWnd* parent, const CRect& rect);
    virtual void InitValue();
    virtual void ReadValueFromWindow();
    virtual void ReadValueFromCtrl(CWnd* control);
    virtual void WriteValueToWindow();
    virtual BOOL WriteValueToCtrl(CWnd* control);
    virtual void SendValueTo(CZynToolbarDateTimeCtrl* button);
    virtual BOOL LimitsToTimeRange() const { return TRUE; } // to what a CTime can hold

    void Serialize(CArchive& archive) override;
    COleVariant GetValue() const override { return COleVariant(m_Value); }
    void CopyFrom(const CZynToolbarButton& other) override;
    void CopyFromSameCommand() override;
    void SetStyle(UINT style) override;
    CSize OnCalculateSize(CDC* dc, const CSize& defaultSize, BOOL horz) override;
    void OnMove() override;
    void OnSize(int width) override;
    void OnShow(BOOL show) override;
    BOOL CanBeStretched() const override { return m_bHorz; }
    BOOL OnDpiChanged(UINT oldDpi, UINT newDpi) override;
    void OnDraw(CDC* dc, const CRect& rect, CZynImageStrip* images, BOOL horz = TRUE, BOOL customize = FALSE,
                BOOL highlight = FALSE, BOOL border = TRUE, BOOL grayDisabled = TRUE) override;
    int OnDrawOnCustomizeList(CDC* dc, const CRect& rect, BOOL selected) override;
    BOOL HasBorder() const override { return IsWindowHidden(); }
    BOOL HasBadge() const override { return FALSE; }
    HBRUSH OnCtlColor(CDC* dc, UINT color) override;
    BOOL OnClick(CWnd* parent, BOOL delay = TRUE) override { return !IsWindowHidden(); }
    BOOL NotifyCommand(int code) override;
    BOOL IsListDroppedDown() const override; // its calendar
    void OnCancelMode() override;
    void OnChangeParentWnd(CWnd* parent) override;
    HWND GetHwnd() const override { return AfxGetSafeHwnd(m_pWnd.get()); }
    BOOL IsWindowHidden() const override { return !IsWindowVisible(); }
    void OnGlobalFontsChanged() override;
    BOOL AddToolTip(CWnd* bar, int tool, CToolTipCtrl* tip, LPCTSTR text) override;
    BOOL FillAccessibilityData(CWnd* window, CZynAccessibilityData& data) override;
    BOOL ExportToMenuButton(CZynToolbarMenuButton& button) const override;
    BOOL HasContentDialog() const override { return TRUE; }
    CSize GetContentSize() override;
    CWnd* CreateContentControl(CWnd* dialog, const CRect& rect) override;
    BOOL ApplyContentResult(CWnd* control) override;

    static inline BOOL m_bThemedControl = FALSE; // all of them host the control of the library

    BOOL m_bCopyValue = FALSE; // copies of the button take its value, too

protected:
    BOOL SetValue(const COleDateTime* value); // null: none
    int GetControlHeight() const;

    DWORD m_dwDateTimeStyle = WS_CHILD | WS_VISIBLE;
    int m_nWidth;
    COleDateTime m_Value;
    BOOL m_bNoValue = FALSE;

private:
    BOOL IsTime() const { return (m_dwDateTimeStyle & DTS_TIMEFORMAT) == DTS_TIMEFORMAT; }
    CWnd* CreateControl(CWnd* parent, const CRect& rect);
    void DestroyControl();
    void ShowControl(BOOL show);
    void MeasureText(CDC* dc, int width);

    std::unique_ptr<CWnd> m_pWnd;  // one of the two controls
    BOOL m_bSynchronising = FALSE; // the other buttons of the command take the value
    BOOL m_bApplying = FALSE;      // it comes from the dialog
};

// The same for any date; described as "dateTime" in XML.
class CZynToolbarDateTimeCtrl2 : public CZynToolbarDateTimeCtrl
{
    DECLARE_SERIAL(CZynToolbarDateTimeCtrl2)

public:
    using CZynToolbarDateTimeCtrl::CZynToolbarDateTimeCtrl;

    BOOL SetTime(const COleDateTime* time) { return SetValue(time); }

    BOOL LimitsToTimeRange() const override { return FALSE; }
    void Serialize(CArchive& archive) override;
    void SaveToXML(CZynXmlElement& element) override;
    void LoadFromXML(const CZynXmlElement& element) override;
};
