#pragma once
// An underlined text that opens an address. Where there is room for an icon only, it is a button with the link's icon.

#include "ribbon/ZynRibbonButton.h"

class CZynRibbonHyperlink : public CZynRibbonButton
{
    DECLARE_DYNCREATE(CZynRibbonHyperlink)

public:
    explicit CZynRibbonHyperlink(UINT id = 0, LPCTSTR text = nullptr, LPCTSTR link = nullptr,
                                 int simplifiedType = SimplifiedImage, BOOL hideInFullMode = FALSE);

    void SetLink(LPCTSTR link) { m_strLink = link ? link : u""; }
    const CString& GetLink() const { return m_strLink; }
    // Web and mail addresses are opened at once, a file only after the user has agreed.
    virtual BOOL OpenLink();

    CString GetToolTipText() override { return m_strLink; }
    CSize GetLargeSize(CDC* dc) override;
    CSize GetSmallSize(CDC* dc) override { return GetLargeSize(dc); }
    CSize CalcMediumSize(CDC* dc) override { return GetLargeSize(dc); }
    CSize GetImageSize(BOOL small) override;
    BOOL HasImage(BOOL) override { return IsIconOnly(); }
    void DrawImage(CDC* dc, BOOL small, CRect rect) override;
    BOOL DrawMenuImage(CDC*, CRect) override { return FALSE; }
    void OnDraw(CDC* dc) override;
    HCURSOR GetCursor() const override;
    BOOL StretchesToGroupHeight() const override { return FALSE; }
    BOOL IsPushLike() const override { return FALSE; }
    BOOL HasTooltipImage() const override { return FALSE; }
    BOOL SendCommand(BOOL post) override;
    BOOL BuildSearchResults(const CStringArray&, CZynRibbonElementArray&, int, BOOL, BOOL) override { return FALSE; }
    void CopyFrom(const CZynBaseRibbonElement& other) override;
    BOOL SetAccData(CWnd* parent, CZynAccessibilityData& data) override;

private:
    BOOL IsIconOnly() const;

    CString m_strLink;
};
