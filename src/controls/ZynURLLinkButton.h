#pragma once
// A button that looks like a link and opens an address. With navigation off its parent gets the click.

#include "controls/ZynButton.h"

class CZynURLLinkButton : public CZynButton
{
    DECLARE_DYNCREATE(CZynURLLinkButton)

public:
    CZynURLLinkButton();

    void SetURL(LPCTSTR address) { url = address; } // null: the button's text
    void SetURLPrefix(LPCTSTR prefix) { urlPrefix = prefix; }
    void SetColors(COLORREF normalColor, COLORREF hotColor);
    virtual CSize SizeToText(BOOL keepVerticalCentre = FALSE, BOOL keepHorizontalCentre = FALSE);

    // What a click would open; empty for anything but web and mail addresses.
    CString GetAddress();

    void OnDrawFocusRect(CDC* dc, CRect rect) override;
    void OnDrawContent(CDC* dc, CRect rect, UINT state) override;
    void OnFontChanged() override;
    BOOL PreTranslateMessage(MSG* msg) override;

    BOOL multiLine = FALSE;
    BOOL alwaysUnderline = TRUE;
    BOOL noNavigation = FALSE;
    BOOL useLinkColors = TRUE;
    BOOL keepsReadable = FALSE; // own colours, too, stand out from the ground

protected:
    afx_msg BOOL OnClicked();
    afx_msg LRESULT OnSetFont(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnDpiChanged(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnEnableTranslation(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnChangeLanguage(WPARAM wParam, LPARAM lParam);
    DECLARE_MESSAGE_MAP()

private:
    enum AutoSize { Sized = 1, KeepVerticalCentre = 2, KeepHorizontalCentre = 4 };

    CString GetCaptionText();
    CFont* GetUnderlineFont();
    void MakeUnderlineFont();
    void SizeAgain(); // where the program wants it as large as its text

    CString url;
    CString urlPrefix;
    COLORREF linkColor = NoColor;
    COLORREF linkColorHot = NoColor;
    CFont underlineFont;
    int autoSizeFlags = 0;
    BOOL returnHeld = FALSE;
};
