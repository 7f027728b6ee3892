#pragma once
#include <memory>
#include <vector>

#include "controls/ZynComboBox.h"

inline constexpr int StandardFontSizes[] = {8, 9, 10, 11, 12, 14, 16, 18, 20, 22, 24, 26, 28, 36, 48, 72};

// A face that is installed.
class CZynFontDescription : public CObject
{
public:
    enum Outline { PostScriptOpenType = 0x10000, TrueTypeOpenType = 0x20000, Type1 = 0x40000 };

    CZynFontDescription() = default;
    CZynFontDescription(const CZynFontDescription& other);

    // Those of the wanted kinds (a mask of DEVICE_FONTTYPE and its like), by their names. A pitch and family of 0 takes
    // all.
    static std::vector<std::unique_ptr<CZynFontDescription>> Enumerate(int fontTypes, BYTE charSet,
                                                                       BYTE pitchAndFamily);
    static void ListFaces(CComboBox& box); // the names of all but those for texts from top to bottom

    // The picture of its kind; -1: none. Names still stand in one column.
    static void LoadKindImages(CZynImageStrip& images, CWnd* window);
    int GetKindImage() const;
    // For its own name, a little larger. FALSE: nobody could read it, or names aren't to be shown so.
    BOOL CreateSampleFont(CFont* usual, CFont& font) const;

    CString m_strName;
    CString m_strScript;
    BYTE m_nCharSet = DEFAULT_CHARSET;
    BYTE m_nPitchAndFamily = 0;
    int m_nType = 0;
    int m_nOutline = 0; // bits of Outline
};

// Lists the installed fonts. Create it with CBS_OWNERDRAWFIXED and CBS_HASSTRINGS. An item's data is its description.
class CZynFontComboBox : public CZynComboBox
{
    DECLARE_DYNAMIC(CZynFontComboBox)

public:
    // Fills the list, at once or when the window is made. FALSE where others fill it.
    BOOL Setup(int fontTypes = DEVICE_FONTTYPE | RASTER_FONTTYPE | TRUETYPE_FONTTYPE, BYTE charSet = DEFAULT_CHARSET,
               BYTE pitchAndFamily = DEFAULT_PITCH);
    const CZynFontDescription* GetSelectedFont() const;
    BOOL SelectFont(LPCTSTR name);

    void DrawItem(LPDRAWITEMSTRUCT draw) override;
    int CompareItem(LPCOMPAREITEMSTRUCT compare) override;
    CSize MeasureItemWidth(CDC* dc, int index) override;
    DWORD_PTR GetItemData(int index) override; // a copy, the caller's
    void UpdateMetrics() override;

    static inline BOOL m_bDrawUsingFont = FALSE; // each name in its own font
    BOOL m_bExternalList = FALSE;                // another one fills the list and owns what is in it

protected:
    void PreSubclassWindow() override;
    void OnLookChanged(LookChange change) override;

    afx_msg int OnCreate(LPCREATESTRUCT createStruct);
    afx_msg void OnDestroy();
    afx_msg BOOL OnSelEndOk();
    afx_msg LRESULT OnDpiChanged(WPARAM wParam, LPARAM lParam);
    DECLARE_MESSAGE_MAP()

private:
    void FillOwnList();
    void FreeItems();
    void LoadImages();
    const CZynFontDescription* GetDescription(int index) const;

    CZynImageStrip m_KindImages;
    BOOL m_bOnToolBar = FALSE;
    int m_nFontTypes = DEVICE_FONTTYPE | RASTER_FONTTYPE | TRUETYPE_FONTTYPE;
    BYTE m_nCharSet = DEFAULT_CHARSET;
    BYTE m_nPitchAndFamily = DEFAULT_PITCH;
};
