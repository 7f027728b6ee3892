#pragma once
// A frame with a caption round other controls. The caption may be a check box or a radio button, which can enable and
// disable what the frame holds; radio captions with the same group number exclude each other.

#include "drawing/NoColor.h"
#include "platform/platform.h"

class CZynGroup : public CButton
{
    DECLARE_DYNCREATE(CZynGroup)

public:
    enum CheckKind { NoCheck, CheckBox, RadioButton };

    CZynGroup();

    virtual void OnDraw(CDC* dc, CRect rect); // caption and frame
    virtual CRect GetCaptionRect(CDC* dc, const CString& text, CRect rect, CSize check);
    virtual CSize GetCheckSize();
    virtual CSize GetCaptionTextSize(CDC* dc, const CString& text);
    virtual int OnDrawCaption(CDC* dc, CRect rect, CSize check, int margin); // the theme calls it; gives the height
    virtual void OnPaint(CDC* dc);
    virtual void EnableContent(BOOL enable);
    virtual void OnDrawCheck(CDC* dc, CRect rect, BOOL hot, BOOL pressed);
    virtual void OnDrawCaptionText(CDC* dc, CRect rect, CString& text, BOOL focus);

    void SetCheck(int state, BOOL redraw = TRUE);
    void SetCheckKind(int kind, BOOL enablesContent = FALSE, int group = 0);

    BOOL onGlass = FALSE;
    BOOL useTheme;
    COLORREF textColor = NoColor;
    BOOL paintedByParent = FALSE; // which draws all its group boxes together
    BOOL translate = FALSE;
    int checkKind = NoCheck;
    CRect checkRect = CRect(0, 0, 0, 0); // as last painted
    BOOL checkHot = FALSE;
    BOOL checkPressed = FALSE;
    int checkState = BST_UNCHECKED;
    BOOL enableContent = FALSE; // the check decides whether the controls inside are enabled
    int radioGroup = 0;         // 0: none
    BOOL showMnemonics;
    BOOL contextHelpMode = FALSE;
    BOOL showDescription = FALSE; // a text in the middle of the frame
    CString description;
    COLORREF descriptionColor = UnsetColor;

protected:
    void PreSubclassWindow() override;

    BOOL IsPlain() const { return !useTheme && !onGlass && textColor == NoColor && checkKind == NoCheck; }

    afx_msg BOOL OnEraseBkgnd(CDC* dc) { return TRUE; }
    afx_msg LRESULT OnPaintMessage(WPARAM wParam, LPARAM lParam);
    afx_msg void OnMouseMove(UINT flags, CPoint point);
    afx_msg void OnLButtonDown(UINT flags, CPoint point);
    afx_msg void OnLButtonUp(UINT flags, CPoint point);
    afx_msg void OnCancelMode();
    afx_msg void OnKeyDown(UINT character, UINT repCnt, UINT flags);
    afx_msg void OnSetFocus(CWnd* oldWnd);
    afx_msg void OnKillFocus(CWnd* newWnd);
    afx_msg UINT OnGetDlgCode();
    afx_msg void OnEnable(BOOL enable);
    afx_msg void OnWindowPosChanged(WINDOWPOS* place);
    afx_msg void OnDestroy();
    afx_msg LRESULT OnNcHitTest(CPoint point);
    afx_msg LRESULT OnGetCheck(WPARAM, LPARAM) { return checkState; }
    afx_msg LRESULT OnSetCheck(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnClick(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnSetText(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnSetFont(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnUpdateUIState(WPARAM, LPARAM) { return 0; }
    afx_msg LRESULT OnPrintClient(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnRedrawCaption(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnSetControlAero(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnSetControlVisualManagerMode(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnEnableTranslation(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnChangeUnderline(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnContextHelpMode(WPARAM wParam, LPARAM lParam);
    DECLARE_MESSAGE_MAP()

private:
    DWORD GetGroupStyle() const { return GetSafeHwnd() ? GetStyle() : 0; }
    BOOL IsEnabled() const { return !GetSafeHwnd() || IsWindowEnabled(); }
    CFont* GetCaptionFont();
    CString GetCaption();
    void DrawDescription(CDC* dc, CRect rect, int captionHeight);
    void Toggle();
    void Redraw();
    void RedrawCaption(BOOL again = TRUE);
    void ReleaseMouse();

    HFONT font = nullptr;  // the dialog's
    BOOL wasPlain = FALSE; // when it was painted last
    BOOL captured = FALSE;
};
