#pragma once
#include <memory>

#include "bars/toolbars/ZynToolbarButton.h"
#include "controls/ZynEdit.h"
#include "drawing/NoColor.h"

class CZynToolbarEditBoxButton;

class CZynToolbarEditCtrl : public CZynEdit
{
public:
    explicit CZynToolbarEditCtrl(CZynToolbarEditBoxButton& button) : m_button(button) {}

    BOOL HasOwnerControl() override;
    BOOL IsBrowseButtonEnabled() override;
    void OnFillBackground(CDC* dc, CRect rect) override;

protected:
    BOOL PreTranslateMessage(MSG* msg) override;

    afx_msg void OnSetFocus(CWnd* oldWnd);
    afx_msg void OnKillFocus(CWnd* newWnd);
    afx_msg void OnMouseMove(UINT flags, CPoint point);
    afx_msg void OnMouseLeave();
    afx_msg void OnContextMenu(CWnd* window, CPoint point);
    DECLARE_MESSAGE_MAP()

private:
    CZynToolbarEditBoxButton& m_button;
    BOOL m_bTracked = FALSE;
};

// An edit on a toolbar. The button keeps the text, which all buttons of the command share. The frame gets the command
// with EN_UPDATE for whatever is typed, and with code 0 for Enter.
class CZynToolbarEditBoxButton : public CZynToolbarButton
{
    DECLARE_SERIAL(CZynToolbarEditBoxButton)

public:
    CZynToolbarEditBoxButton();
    explicit CZynToolbarEditBoxButton(UINT id, int image = NoImage, int width = 0); // 0: the usual width
    ~CZynToolbarEditBoxButton() override;

    virtual CZynEdit* CreateEdit(CWnd* wndParent, const CRect& rect); // the caller's; null: there is none
    // With synchronise the other buttons of the command follow, else the frame hears of it.
    virtual void SetContents(const CString& text, BOOL synchronise = TRUE);
    virtual void GetEditBorder(CRect& rect) const; // in the parent's client coordinates
    virtual void OnShowEditWindow(BOOL show);

    const CString& GetContents() const { return m_strContents; }
    CZynEdit* GetEditCtrl() const { return m_pWndEdit.get(); }
    void SetPrompt(const CString& prompt, COLORREF clr = NoColor);

    void Serialize(CArchive& archive) override;
    COleVariant GetValue() const override { return COleVariant(m_strContents); }
    void CopyFrom(const CZynToolbarButton& other) override;
    void CopyFromSameCommand() override;
    void SetStyle(UINT style) override;
    CRect GetRect() const override;
    CSize OnCalculateSize(CDC* dc, const CSize& defaultSize, BOOL horz) override;
    void OnMove() override;
    void OnSize(int width) override;
    void OnShow(BOOL show) override;
    BOOL CanBeStretched() const override { return m_bHorz; }
    BOOL OnDpiChanged(UINT oldDpi, UINT newDpi) override;
    void OnDraw(CDC* dc, const CRect& rect, CZynImageStrip* images, BOOL horz = TRUE, BOOL customize = FALSE,
                BOOL highlight = FALSE, BOOL border = TRUE, BOOL grayDisabled = TRUE) override;
    int OnDrawOnCustomizeList(CDC* dc, const CRect& rect, BOOL selected) override;
    BOOL KeepsTextColor() const override { return TRUE; }
    BOOL HasBorder() const override { return !HasVisibleEdit(); }
    BOOL HasBadge() const override { return FALSE; }
    HBRUSH OnCtlColor(CDC* dc, UINT color) override;
    BOOL OnClick(CWnd* parent, BOOL delay = TRUE) override { return HasVisibleEdit(); }
    BOOL NotifyCommand(int code) override;
    int GetChoiceCode() const override { return EN_UPDATE; }
    void OnChangeParentWnd(CWnd* parent) override;
    HWND GetHwnd() const override { return AfxGetSafeHwnd(m_pWndEdit.get()); }
    BOOL IsWindowHidden() const override;
    void OnGlobalFontsChanged() override;
    BOOL AddToolTip(CWnd* bar, int tool, CToolTipCtrl* tip, LPCTSTR text) override;
    BOOL FillAccessibilityData(CWnd* window, CZynAccessibilityData& data) override;
    void SaveToXML(CZynXmlElement& element) override;
    void LoadFromXML(const CZynXmlElement& element) override;
    CString GetXMLText() const override { return m_strContents; }
    BOOL HasContentDialog() const override { return TRUE; }
    CSize GetContentSize() override;
    CWnd* CreateContentControl(CWnd* dialog, const CRect& rect) override;
    BOOL ApplyContentResult(CWnd* control) override;

    static inline BOOL m_bFlat = TRUE; // all of them are framed only under the mouse

    // --- Set by the owner
    DWORD m_dwEditStyle = WS_CHILD | WS_VISIBLE | ES_AUTOHSCROLL;
    UINT m_uiMenuResID = 0;     // its first popup is the context menu
    BOOL m_bCalculator = FALSE; // a button in the edit opens one
    int m_nVertAlignment = 6;   // as CZynEdit has it; -1 leaves it alone

protected:
    friend class CZynToolbarEditCtrl;

    BOOL HasVisibleEdit() const;
    void SetHot(BOOL hot);
    int ScaleByParent(int value) const;
    CSize GetEditInset() const;
    CSize GetBorderSize() const;

private:
    void DestroyEdit();
    void ShowEdit(BOOL show);
    void SetEditText();

    std::unique_ptr<CZynEdit> m_pWndEdit;
    CString m_strContents;
    BOOL m_bSettingText = FALSE; // the button does, not the user
    BOOL m_bNotifyOnly = FALSE;
    int m_nWidth;
    BOOL m_bHot = FALSE;
    CString m_strPrompt;
    COLORREF m_clrPrompt = NoColor;
};
