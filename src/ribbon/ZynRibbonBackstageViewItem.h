#pragma once
// What a command of the backstage view shows beside the commands. It is added to the command as its only sub-item. The
// command's number is 0 or has a handler, as every command that can be used; "&Info" is chosen by its letter.

#include <map>
#include <vector>

#include "dialogs/ZynPropertySheetCtrl.h"
#include "drawing/ZynImageStrip.h"
#include "ribbon/ZynBaseRibbonElement.h"

// A dialog. Its window is made when the page is shown first, and lives as long as the view.
class CZynRibbonBackstageViewItemForm : public CZynBaseRibbonElement
{
    DECLARE_DYNCREATE(CZynRibbonBackstageViewItemForm)

public:
    // The class is CZynDialog, or one derived from it.
    explicit CZynRibbonBackstageViewItemForm(UINT templateID = 0, CRuntimeClass* dialogClass = nullptr,
                                             CSize corner = CSize(0, 0));
    ~CZynRibbonBackstageViewItemForm() override;

    void SetImages(UINT id, CSize size); // in the lower right corner of the page
    void SetTitle(LPCTSTR title) { m_strTitle = title; }
    void SetRecentPageMode(int mode) { m_nRecentPageMode = mode; }
    void SetPreviewZoom(int percent) { m_nPreviewZoom = percent; }
    CRuntimeClass* GetDialogClass() const { return m_pDialogClass; }

    // --- By the view
    void ShowCaption(const CString& commandText); // the title, or else this; empty: none of its own
    virtual void SetStartValue(int value) {}
    CWnd* GetPageWindow() const { return m_pPage; } // null: not made yet
    int GetCaptionHeight() const;

    void CopyFrom(const CZynBaseRibbonElement& other) override; // without the window
    CSize GetLargeSize(CDC* dc) override;
    void OnRectChanged(CDC* dc) override; // an empty rectangle hides the window
    void OnDraw(CDC* dc) override;
    BOOL CanBeAddedToQAT() const override { return FALSE; }
    BOOL SetAccData(CWnd* parent, CZynAccessibilityData& data) override;

protected:
    virtual CWnd* CreatePage(); // null: it can't be made
    virtual void OnPageShown() {}

    UINT m_nTemplateID;
    CRuntimeClass* m_pDialogClass;
    CSize m_sizeCorner;
    CZynImageStrip m_images;
    CString m_strTitle;
    int m_nRecentPageMode = 0xFFFF;
    int m_nPreviewZoom = 100;

private:
    BOOL MakePage();

    CWnd* m_pPage = nullptr; // owned
    BOOL m_bFailed = FALSE;  // to make it
    CSize m_sizePage = CSize(0, 0);
    UINT m_nPageDpi = 96; // which that size is for
    CString m_strCaption;
    CRect m_rectCaption = CRect(0, 0, 0, 0);
};

// A property sheet. The caller keeps the pages.
class CZynRibbonBackstageViewItemPropertySheet : public CZynRibbonBackstageViewItemForm
{
    DECLARE_DYNCREATE(CZynRibbonBackstageViewItemPropertySheet)

public:
    void AddPage(CPropertyPage* page) { m_pages.push_back({page, {}}); }
    void AddGroup(LPCTSTR caption) { m_pages.push_back({nullptr, caption}); } // of the pages added after it
    void SetIcons(UINT id, int width);
    void SetNavigationWidth(int width) { m_nNavigationWidth = width; }
    void SetTransition(int effect, int duration); // else the ribbon's

    ~CZynRibbonBackstageViewItemPropertySheet() override;

    void SetStartValue(int value) override { m_nActivePage = value; }
    void CopyFrom(const CZynBaseRibbonElement& other) override;
    void OnRectChanged(CDC* dc) override;

protected:
    CWnd* CreatePage() override;
    void OnPageShown() override;

private:
    void ShowImages(BOOL show);

    struct Entry {
        CPropertyPage* page; // null: a group begins
        CString caption;
    };
    std::vector<Entry> m_pages;
    UINT m_nIcons = 0;
    int m_nIconWidth = 0;
    int m_nNavigationWidth = 100;
    int m_nEffect = -1; // the ribbon's
    int m_nDuration = 300;
    int m_nActivePage = 0;
    BOOL m_bImagesShown = FALSE; // the pages draw them
};

// The sheet there. Each page has its name above it, in line with its controls.
class CZynBackstagePropertySheetCtrl : public CZynPropertySheetCtrl
{
    DECLARE_DYNCREATE(CZynBackstagePropertySheetCtrl)

public:
    CZynBackstagePropertySheetCtrl();
    void OnDrawPageHeader(CDC* dc, int page, CRect rect) override;

protected:
    BOOL OnCommand(WPARAM wParam, LPARAM lParam) override;

private:
    int GetIndent(CWnd& page);

    std::map<HWND, int> m_indents;
};
