#pragma once
// A static control whose text, icon or image the theme's colours and fonts apply to. Without any of its own features it
// paints as the system does.

#include "drawing/ZynImageStrip.h"

class CZynStatic : public CStatic
{
    DECLARE_DYNCREATE(CZynStatic)

public:
    enum ContentMode { AutoLines, SingleLine, MultiLine };
    enum ImageMode { KeepSize = 0, ResizeControl = 1, ShrinkImage = 2 };

    CZynStatic();

    virtual void SizeToContent(int nMode = AutoLines);
    virtual void OnDraw(CDC* pDC);
    virtual BOOL OnDrawNonClient(CDC* pDC); // FALSE: as usual
    virtual BOOL IsCustomDrawn();
    virtual void OnFillBackground(CDC* pDC, const RECT& rect);
    virtual int OnDrawText(CDC* pDC, const CString& strText, RECT& rect, UINT nFormat, BOOL bOnGlass);

    void SetText(LPCTSTR lpszText, BOOL bRedraw = TRUE);
    // In place of the text; 0 removes it. FALSE: there is no such image.
    BOOL SetImage(UINT nId, BOOL bScaleForDpi = FALSE, int nResizeMode = KeepSize, HINSTANCE hInstance = nullptr,
                  BOOL bKeepColors = FALSE, BOOL bCircular = FALSE);
    CSize GetImageSize();
    void SetLargeFont(BOOL bOn = TRUE, BOOL bResize = TRUE);
    void SetMediumFont(BOOL bOn = TRUE, BOOL bResize = TRUE);
    COLORREF GetTextColor();
    CFont* GetFont();
    BOOL IsEtchedFrame() const { return GetType() == SS_ETCHEDFRAME; }

    // Centred and right-aligned statics keep their centre or right edge when they take the size of their content.
    static inline BOOL m_bKeepAlignment = FALSE;

    BOOL m_bOnGlass = FALSE;
    BOOL m_bVisualManagerStyle;
    BOOL m_bTranslate = FALSE;
    BOOL m_bBackstageMode = FALSE;
    COLORREF m_clrText = COLORREF(-1);
    COLORREF m_clrBack = COLORREF(-1);
    BOOL m_bScaleIcon = FALSE;   // icons follow the resolution
    BOOL m_bReloadImage = FALSE; // with each theme

protected:
    void PreSubclassWindow() override;

    void Repaint() { RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_ERASE | RDW_UPDATENOW); }
    CString GetShownText();

    afx_msg BOOL OnEraseBkgnd(CDC* pDC);
    afx_msg void OnPaint();
    afx_msg void OnNcPaint();
    afx_msg void OnEnable(BOOL bEnable);
    afx_msg void OnDestroy();
    afx_msg void OnSysColorChange();
    afx_msg LRESULT OnSetText(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnSetFont(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnPrint(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnDpiChanged(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnSetControlAero(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnSetControlVisualManagerMode(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnSetBackstageMode(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnChangeUnderline(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnChangeVisualManager(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnEnableTranslation(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnPostedRedraw(WPARAM wParam, LPARAM lParam);
    DECLARE_MESSAGE_MAP()

private:
    DWORD GetType() const { return GetSafeHwnd() ? GetStyle() & SS_TYPEMASK : 0; }
    BOOL HasFrame() const;
    BOOL ShowsTextOrIcon() const;
    UINT GetTextFormat(const CString& strText) const;
    CSize GetBorderSize() const; // outside of the client area, on one side
    void DrawImage(CDC* pDC, CRect rect);
    void DrawIcon(CDC* pDC, CRect rect);
    void DrawLabel(CDC* pDC, CRect rect);
    void ResizeTo(CSize size);
    void FitImage(int nResizeMode, BOOL bCircular);
    void RedrawParent();

    HFONT m_hFont = nullptr; // the dialog's
    BOOL m_bShowMnemonics;
    BOOL m_bPrinting = FALSE;
    CZynImageStrip m_Image;
    BOOL m_bLargeFont = FALSE;
    BOOL m_bMediumFont = FALSE;
    BOOL m_bNoRedraw = FALSE;
};
