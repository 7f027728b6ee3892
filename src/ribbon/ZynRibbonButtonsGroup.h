/*
 * Makes a row of ribbon elements act as one element: the group derives from CZynBaseRibbonElement
 * and keeps its members in m_arItems, so it can stand wherever a single element can. The overrides
 * let the ribbon measure, search, draw and update the row through the group, while AddButton,
 * RemoveButton and RemoveAll are the public ways to change its contents. Beside the elements it
 * holds two sets of image strips, one normal and one simplified, each with its own disabled strip
 * and its own recoloured copies.
 */
#pragma once
#include "drawing/ZynImageStrip.h"
#include "ribbon/ZynBaseRibbonElement.h"

// Elements in a row, as a rule small buttons, that look and are placed as one. It lends its images to the buttons.
class CZynRibbonButtonsGroup : public CZynBaseRibbonElement
{
    DECLARE_DYNCREATE(CZynRibbonButtonsGroup)

public:
    // DECLARE_DYNCREATE creates objects through the default constructor, so this one has to stay
    // callable without arguments.
    CZynRibbonButtonsGroup();
    ~CZynRibbonButtonsGroup() override;

    // --- Elements, from left to right, which it owns
    void AddButton(CZynBaseRibbonElement* element, int index = -1);
    BOOL RemoveButton(int index);
    void RemoveAll();
    // Valid indexes run from 0 to GetCount() - 1, so a group of three has 0, 1 and 2.
    int GetCount() const { return int(m_arItems.GetSize()); }
    CZynBaseRibbonElement* GetButton(int index) const; // null beside the range
    int IndexOf(const CZynBaseRibbonElement* element) const;

    // --- Images. Null: as they are.
    void SetImages(CZynImageStrip* normal, CZynImageStrip* hot = nullptr, CZynImageStrip* disabled = nullptr,
                   BOOL noScaling = FALSE);
    void SetSimplifiedImages(CZynImageStrip* normal, CZynImageStrip* hot = nullptr, CZynImageStrip* disabled = nullptr,
                             BOOL noScaling = FALSE);
    void MakeDisabledImages();
    // Looks at the normal strip of m_images alone. Images that are only in m_simplifiedImages
    // still give FALSE here.
    BOOL HasImages() const { return m_images.m_normal.m_iCount > 0; }
    CSize GetImageSize(BOOL simplified) override;
    HICON ExtractIcon(int index, BOOL simplified);
    virtual void DrawItemImage(CDC* dc, CRect rect, CZynBaseRibbonElement* element, int index);
    virtual BOOL IsQuickAccessToolbar() const { return FALSE; }
    // A derived group that shows texts as well has to override this.
    virtual BOOL ShowsImagesOnly() const { return TRUE; }

    // --- As an element: what it is asked, it asks its elements
    BOOL SetAccData(CWnd* parent, CZynAccessibilityData& data) override;
    void SetPadding(CSize padding) override;
    CSize GetLargeSize(CDC* dc) override;
    void MeasureText(CDC* dc) override;
    void ResetCachedSizes() override;
    void OnRectChanged(CDC* dc) override;
    void ShowChildWindows(BOOL show) override;
    void DestroyChildWindows() override;
    void UpdateChildWindowState() override;
    void ResetChildWindows() override;
    void SetParentRibbonBar(CZynRibbonBar* bar) override;
    void SetApplicationModes(UINT mask, BOOL deep = FALSE) override;
    void SetSimplifiedMode(BOOL on) override;
    void SetParentCategory(CZynRibbonCategory* category) override;
    void SetParentMenu(CZynRibbonPanelMenuBar* menuBar) override;
    void GiveUp() override;
    void SetShownInMenu(BOOL on) override;
    void SetMainPanelElement() override;
    void SetCustom() override;
    CZynBaseRibbonElement* HitTest(CPoint point) override;
    // An empty group answers FALSE, and the answer changes as soon as m_arItems gets its first
    // element.
    BOOL HasSubItems() const override { return !m_arItems.IsEmpty(); }
    // Holds for the group whatever is in it, even when an element inside answers FALSE for itself.
    BOOL CanBeCustomized() const override { return TRUE; }
    void CopyFrom(const CZynBaseRibbonElement& other) override;
    void SetOriginal(CZynBaseRibbonElement* element) override;
    int AddToCommandsList(CZynRibbonCommandsListBox* list, BOOL deep) override;
    void OnDraw(CDC* dc) override;
    void OnFontChanged() override;
    void OnChangeDPI(UINT oldDpi, UINT newDpi) override;
    void OnChangeVisualManager() override;
    void UpdateShortcutText() override;
    void AddKeyTips(CZynRibbonKeyTipArray& list) override;
    void OnUpdateCmdUI(CZynRibbonCmdUI* cmdUI, CCmdTarget* target, BOOL disableIfNoHandler) override;
    BOOL CanShareRowAlignment() const override { return FALSE; }
    BOOL CanUsePanelCompactLayout() const override;
    BOOL NeedsSeparatorAfter() const override;
    void ReleaseCachedImages() override;

    CZynBaseRibbonElement* Find(const CZynBaseRibbonElement* element) override;
    CZynBaseRibbonElement* FindByID(UINT id) override;
    CZynBaseRibbonElement* FindByIDNonCustom(UINT id) override;
    CZynBaseRibbonElement* FindByData(DWORD_PTR data) override;
    CZynBaseRibbonElement* FindByOriginal(const CZynBaseRibbonElement* element) override;
    CZynBaseRibbonElement* GetPressed() override;
    CZynBaseRibbonElement* GetDroppedDown() override;
    CZynBaseRibbonElement* GetHighlighted() override;
    CZynBaseRibbonElement* GetFocused() override;
    CZynBaseRibbonElement* GetFirstTabStop() override;
    CZynBaseRibbonElement* GetLastTabStop() override;
    CZynBaseRibbonElement* GetFirstVisible(BOOL deep = FALSE) override;
    CZynBaseRibbonElement* GetLastVisible(BOOL deep = FALSE) override;
    void CollectByID(UINT id, CZynRibbonElementArray& elements) override;
    void CollectVisible(CZynRibbonElementArray& elements) override;
    void FindByText(const CString& text, CZynRibbonElementArray& elements) override;
    int CollectForCustomize(CZynRibbonElementArray& elements, int kind) override;
    BOOL BuildSearchResults(const CStringArray& words, CZynRibbonElementArray& results, int maximum,
                            BOOL inDescriptions = FALSE, BOOL allWords = TRUE) override;
    void AddCommandToList(CZynCommandIdList& commands) override;
    BOOL ReplaceGroupItemByID(UINT id, CZynBaseRibbonElement* element) override;

    // These two are plain fields without setters, so an assignment alone causes no new layout and
    // no redraw.
    BOOL m_bDisabledInBackstage = FALSE;
    BOOL m_bKeepOwnPadding = FALSE;

protected:
    // Derived classes can reach the array. One that changes it directly goes past AddButton,
    // RemoveButton and RemoveAll and has to keep the ownership right by itself.
    CZynRibbonElementArray m_arItems;

private:
    void AnnounceRemoval() const;
    struct Images {
        CZynImageStrip m_normal;
        CZynImageStrip m_hot;
        CZynImageStrip m_disabled;
        // Kept beside the strip because m_disabled alone cannot tell derived images from supplied
        // ones.
        BOOL m_bDisabledDerived = FALSE;
        // Owned here and empty until a strip is made. The unique_ptr members make Images
        // uncopyable, so a plain assignment of one set to another does not compile.
        std::unique_ptr<CZynImageStrip> m_adjusted[3]; // in the colours that the bar asks for
    };
    // Static, so it sees only the set it is handed and serves m_images and m_simplifiedImages
    // alike.
    static void MakeDisabledImages(Images& images);
    static void CopyImages(const Images& from, Images& to);
    void CheckDisabledImages();
    CSize GetSpacing() const;
    CSize GetItemPadding() const;

    Images m_images;
    Images m_simplifiedImages;
};
