#pragma once
// Who is signed in: a picture or initials in a circle, and the name beside it. It stands in the caption, beside the
// tabs or on a panel.

#include "drawing/ZynImageStrip.h"
#include "graphics/ZynImage.h"
#include "graphics/ZynRect.h"
#include "ribbon/ZynRibbonButton.h"

class CZynRibbonUserAccountButton : public CZynRibbonButton
{
    DECLARE_DYNCREATE(CZynRibbonUserAccountButton)

public:
    CZynRibbonUserAccountButton() : CZynRibbonUserAccountButton(0, nullptr, CZynImage()) {}
    CZynRibbonUserAccountButton(UINT id, LPCTSTR text, const CZynImage& picture);

    void SetPicture(const CZynImage& picture);

    CSize GetLargeSize(CDC* dc) override { return GetMediumSize(dc); }
    CSize GetSmallSize(CDC* dc) override { return GetMediumSize(dc); }
    CSize GetMediumSize(CDC* dc) override;
    BOOL CanBeMedium() override { return TRUE; }
    CSize GetImageSize(BOOL small) override;
    BOOL HasImage(BOOL) override { return TRUE; }
    void DrawImage(CDC* dc, BOOL small, CRect rect) override;
    void OnDraw(CDC* dc) override;
    HCURSOR GetCursor() const override;
    BOOL AlwaysShowsText() const override { return TRUE; }
    BOOL HasTooltipImage() const override { return FALSE; }
    BOOL CanBeAddedToQAT() const override { return FALSE; }
    int AddToCommandsList(CZynRibbonCommandsListBox*, BOOL) override { return -1; }
    void OnFontChanged() override { m_rendered.Clear(); }
    void OnChangeVisualManager() override;
    void CopyFrom(const CZynBaseRibbonElement& other) override;

    CZynImage m_Picture;
    CString m_strInitials;                   // in place of a picture
    COLORREF m_clrInitialsBack = NoColor;    // without it an icon stands in place of the initials
    COLORREF m_clrInitialsText = UnsetColor; // UnsetColor: what is read well on the ground
    BOOL m_bRound = TRUE;
    BOOL m_bPictureOnLeft = TRUE;

protected:
    virtual void DrawInitials(CZynGraphicsManager& graphics, const CZynRect& rect, BOOL smallFont);

private:
    BOOL HasInitials() const { return m_Picture.IsEmpty() && !m_strInitials.IsEmpty() && m_clrInitialsBack != NoColor; }
    BOOL LooksLikeLink() const { return !m_bCaptionElement && !m_strText.IsEmpty(); }
    CSize GetPictureSize(int height) const;
    int GetNameWidth(CDC* dc);
    CString GetShownName();
    COLORREF DrawBackground(CDC* dc);
    void RenderPicture(CSize size);

    CZynImageStrip m_rendered; // the picture at the size needed
};
