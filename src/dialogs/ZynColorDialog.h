#pragma once
// The dialog that asks for a colour: from a honeycomb and greys, by hue, saturation and luminance, by its numbers, or
// from any place of the screen.

#include "controls/ZynColorPickerCtrl.h"
#include "dialogs/ZynDialog.h"
#include "dialogs/ZynPropertySheetCtrl.h"

class CZynColorDialog;

// A page tells the dialog what is picked on it, and shows what was picked elsewhere.
class CZynColorPage1 : public CZynPropertyPage
{
    DECLARE_DYNAMIC(CZynColorPage1)

public:
    explicit CZynColorPage1(CZynColorDialog& dialog);

    void SetColor(COLORREF color);

protected:
    void DoDataExchange(CDataExchange* dx) override;
    afx_msg void OnPicked(UINT id);
    afx_msg void OnPickedFinally();
    DECLARE_MESSAGE_MAP()

private:
    CZynColorDialog& m_dialog;
    CZynColorPickerCtrl m_cells;
    CZynColorPickerCtrl m_grays;
};

class CZynColorPage2 : public CZynPropertyPage
{
    DECLARE_DYNAMIC(CZynColorPage2)

public:
    CZynColorPage2(CZynColorDialog& dialog, int pickerType);

    void SetColor(COLORREF color);

protected:
    BOOL OnInitDialog() override;
    void DoDataExchange(CDataExchange* dx) override;
    afx_msg void OnPicked(UINT id);
    afx_msg void OnPickedFinally();
    afx_msg void OnShadeTyped(UINT id);
    afx_msg void OnChannelTyped(UINT id);
    afx_msg void OnHexTyped();
    DECLARE_MESSAGE_MAP()

private:
    enum Field { NoField, ShadeFields, ChannelFields, HexField };

    BOOL ReadFields(const int (&ids)[3], int (&values)[3]); // FALSE: one is still empty
    void ShowFields(Field typed = NoField);                 // all but those that the user types into
    void SetShade(const CZynColorPickerCtrl::Shade& shade);

    CZynColorDialog& m_dialog;
    CZynColorPickerCtrl m_picture;
    CZynColorPickerCtrl m_bar;
    BOOL m_bUpdating = FALSE;
};

class CZynColorDialog : public CZynDialog
{
    DECLARE_DYNAMIC(CZynColorDialog)

public:
    enum Page { StandardPage, CustomPage };

    explicit CZynColorDialog(COLORREF color = 0, CWnd* parent = nullptr, int pickerType = CZynColorPickerCtrl::Picture,
                             int page = m_nDefaultPage);

    COLORREF GetColor() const { return m_clrNew; }
    void SetNewColor(COLORREF color);
    virtual void OnNewColor(COLORREF oldColor, COLORREF color) {}

    static inline int m_nDefaultPage = StandardPage;
    // FALSE: cancelled. An initial colour of -1 is none.
    static BOOL AskForColor(COLORREF initialColor, COLORREF& color, CWnd* parent, BOOL systemDialog = FALSE);

    BOOL PreTranslateMessage(MSG* msg) override;

protected:
    BOOL OnInitDialog() override;
    void DoDataExchange(CDataExchange* dx) override;
    afx_msg void OnSelect();
    afx_msg void OnMouseMove(UINT flags, CPoint point);
    afx_msg void OnLButtonDown(UINT flags, CPoint point);
    afx_msg void OnRButtonDown(UINT flags, CPoint point);
    afx_msg void OnCaptureChanged(CWnd* window);
    afx_msg LRESULT OnDpiChanged(WPARAM wParam, LPARAM lParam);
    DECLARE_MESSAGE_MAP()

private:
    friend class CZynColorPage1;
    friend class CZynColorPage2;

    // Shows the screen as it was, so that clicks on other programs come here. The dialog looks through a hole.
    class ScreenPicture : public CWnd
    {
    public:
        BOOL Show(CWnd* dialog);
        void Hide();

    protected:
        afx_msg void OnPaint();
        DECLARE_MESSAGE_MAP()

    private:
        CBitmap m_bitmap;
    };

    void Choose(COLORREF color, const CPropertyPage* page = nullptr); // picked there
    void EndSelect(BOOL keep);

    COLORREF m_clrCurrent; // as it was when the dialog opened
    COLORREF m_clrNew;
    COLORREF m_clrBeforeSelect = 0;
    const int m_nPage;
    BOOL m_bSelecting = FALSE; // a place of the screen
    CZynColorPage1 m_page1{*this};
    CZynColorPage2 m_page2;
    CZynPropertySheetCtrl m_wndSheet;
    CZynColorPickerCtrl m_wndPreview;
    CZynButton m_btnSelect;
    ScreenPicture m_wndScreen;
};
