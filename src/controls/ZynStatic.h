#pragma once
// A static control whose text, icon or image the theme's colours and fonts apply to. Without any of its own features it
// paints as the system does.

#include "controls/ZynControlLook.h"
#include "drawing/NoColor.h"
#include "drawing/ZynImageStrip.h"

class CZynStatic : public CStatic, public CZynControlLook
{
    DECLARE_DYNCREATE(CZynStatic)

public:
    enum ContentMode { AutoLines, SingleLine, MultiLine };
    enum ImageMode { KeepSize = 0, ResizeControl = 1, ShrinkImage = 2 };

    CZynStatic();

    virtual void SizeToContent(int mode = AutoLines);
    virtual void OnDraw(CDC* dc);
    virtual BOOL OnDrawNonClient(CDC* dc); // FALSE: as usual
    virtual BOOL IsCustomDrawn();
    virtual void OnFillBackground(CDC* dc, const RECT& rect);
    virtual int OnDrawText(CDC* dc, const CString& text, RECT& rect, UINT format, BOOL onGlass);

    void SetText(LPCTSTR text, BOOL redraw = TRUE);
    // In place of the text; 0 removes it. FALSE: there is no such image.
    BOOL SetImage(UINT id, BOOL scaleForDpi = FALSE, int resizeMode = KeepSize, HINSTANCE instance = nullptr,
                  BOOL keepColors = FALSE, BOOL circular = FALSE);
    CSize GetImageSize();
    void SetLargeFont(BOOL on = TRUE, BOOL resize = TRUE);
    void SetMediumFont(BOOL on = TRUE, BOOL resize = TRUE);
    COLORREF GetTextColor();
    CFont* GetFont();
    BOOL IsEtchedFrame() const { return GetType() == SS_ETCHEDFRAME; }

    // Centred and right-aligned statics keep their centre or right edge when they take the size of their content.
    static inline BOOL m_bKeepAlignment = FALSE;

    BOOL m_bTranslate = FALSE;
    COLORREF m_clrText = NoColor;
    COLORREF m_clrBack = NoColor;
    BOOL m_bScaleIcon = FALSE;   // icons follow the resolution
    BOOL m_bReloadImage = FALSE; // with each theme

protected:
    void PreSubclassWindow() override;
    void OnLookChanged(LookChange change) override;

    void Repaint() { RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_ERASE | RDW_UPDATENOW); }
    CString GetShownText();

    afx_msg BOOL OnEraseBkgnd(CDC* dc);
    afx_msg void OnPaint();
    afx_msg void OnNcPaint();
    afx_msg void OnEnable(BOOL enable);
    afx_msg void OnDestroy();
    afx_msg void OnSysColorChange();
    afx_msg LRESULT OnSetText(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnSetFont(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnPrint(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnBeforeDpiChange(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnDpiChanged(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnChangeUnderline(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnEnableTranslation(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnPostedRedraw(WPARAM wParam, LPARAM lParam);
    DECLARE_MESSAGE_MAP()

private:
    DWORD GetType() const { return GetSafeHwnd() ? GetStyle() & SS_TYPEMASK : 0; }
    BOOL HasFrame() const;
    BOOL ShowsTextOrIcon() const;
    UINT GetTextFormat(const CString& text) const;
    CSize GetBorderSize() const; // outside of the client area, on one side
    void DrawImage(CDC* dc, CRect rect);
    void DrawIcon(CDC* dc, CRect rect);
    void DrawLabel(CDC* dc, CRect rect);
    void ResizeTo(CSize size);
    void FitLabel();
    void FitImage(int resizeMode, BOOL circular);
    void RedrawParent();

    HFONT m_hFont = nullptr; // the dialog's
    BOOL m_bShowMnemonics;
    BOOL m_bPrinting = FALSE;
    CZynImageStrip m_Image;
    BOOL m_bLargeFont = FALSE;
    BOOL m_bMediumFont = FALSE;
    CSize m_labelSize = CSize(0, 0); // where it was made as wide as its letters
    BOOL m_bNoRedraw = FALSE;
};
