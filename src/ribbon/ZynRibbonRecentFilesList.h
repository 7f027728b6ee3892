#pragma once
#include "ribbon/ZynRibbonButtonsGroup.h"
#include "ribbon/ZynRibbonLabel.h"

// The recent files in the application menu, those that the user has pinned first.
class CZynRibbonRecentFilesList : public CZynRibbonButtonsGroup
{
    DECLARE_DYNCREATE(CZynRibbonRecentFilesList)

public:
    virtual void FillList();

    CSize GetLargeSize(CDC* dc) override;
    void OnRectChanged(CDC* dc) override;
    void OnDraw(CDC* dc) override;
    BOOL OnMenuKey(UINT ch) override;
    void CopyFrom(const CZynBaseRibbonElement& other) override;
    BOOL CanBeCustomized() const override { return FALSE; }

    BOOL m_bShowPins = FALSE;
    BOOL m_bLargeEntries = TRUE; // in a simplified ribbon

private:
    void AddFile(const CString& path, UINT id, BOOL pinned);
    int GetEntryHeight(CDC* dc, CZynBaseRibbonElement* entry);
};

// The heading, with a line below.
class CZynRecentFileLabel : public CZynRibbonLabel
{
    DECLARE_DYNCREATE(CZynRecentFileLabel)

public:
    explicit CZynRecentFileLabel(LPCTSTR text = nullptr) : CZynRibbonLabel(text) {}

    CSize GetLargeSize(CDC* dc) override;
    CSize GetMediumSize(CDC* dc) override { return GetLargeSize(dc); }
    CSize GetSmallSize(CDC* dc) override { return GetLargeSize(dc); }
    void OnDraw(CDC* dc) override;
};

// One file; its tooltip is the path.
class CZynRecentFileButton : public CZynRibbonButton
{
    DECLARE_DYNCREATE(CZynRecentFileButton)

public:
    enum : UINT { PinnedFileCommand = UINT(-2) }; // the others have those of the recent files

    CZynRecentFileButton() = default;
    CZynRecentFileButton(UINT id, LPCTSTR text, const CString& path);

    const CString& GetPath() const { return m_strPath; }

    CString GetToolTipText() override;
    BOOL IsDroppedDown() const override { return FALSE; }
    BOOL HasMenuArea() const override { return m_bShowPin; }
    int GetMenuAreaWidth() override;
    CSize GetLargeSize(CDC* dc) override;
    CSize GetMediumSize(CDC* dc) override { return GetLargeSize(dc); }
    CSize GetSmallSize(CDC* dc) override { return GetLargeSize(dc); }
    void OnDraw(CDC* dc) override;
    COLORREF OnFillBackground(CDC* dc) override;
    void OnDrawBorder(CDC* dc) override;
    void OnMouseMoveOver(CPoint point) override;
    BOOL OnMouseButtonDown(CPoint point) override;
    BOOL OnMouseButtonUp(CPoint point) override;
    BOOL SendCommand(BOOL post) override;
    void OnUpdateCmdUI(CZynRibbonCmdUI*, CCmdTarget*, BOOL) override {}
    void CopyFrom(const CZynBaseRibbonElement& other) override;
    BOOL CanBeAddedToQAT() const override { return FALSE; }
    BOOL BuildSearchResults(const CStringArray&, CZynRibbonElementArray&, int, BOOL, BOOL) override { return FALSE; }
    void FindByText(const CString&, CZynRibbonElementArray&) override {}

    BOOL m_bShowPin = FALSE;
    BOOL m_bPinned = FALSE;

private:
    CRect GetPinRect();

    CString m_strPath;
    BOOL m_bPinHot = FALSE;
    BOOL m_bLightGlyph = FALSE; // on a dark fill
};
