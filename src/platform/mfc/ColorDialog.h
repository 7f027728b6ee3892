#pragma once
// The dialog that asks for a colour.

#include "platform/mfc/Controls.h"
#include "platform/mfc/Dialogs.h"

enum : DWORD {
    CC_RGBINIT = 0x1,
    CC_FULLOPEN = 0x2,
    CC_PREVENTFULLOPEN = 0x4,
    CC_SOLIDCOLOR = 0x80,
    CC_ANYCOLOR = 0x100
};

class CColorDialog : public CDialog
{
    DECLARE_DYNAMIC(CColorDialog)

public:
    explicit CColorDialog(COLORREF initColor = 0, DWORD flags = 0, CWnd* parentWnd = nullptr);

    COLORREF GetColor() const { return m_color; }
    void SetCurrentColor(COLORREF clr); // while it is open

protected:
    void DoDataExchange(CDataExchange* dx) override;
    BOOL OnInitDialog() override;
    afx_msg void OnChannelChanged();
    DECLARE_MESSAGE_MAP()

private:
    // Hue and saturation in a field, brightness in a strip beside it, and the colour that they make
    struct Shade {
        double hue = 0, saturation = 0, value = 0; // 0 to 1
    };
    class Part : public CStatic
    {
    public:
        Part(CColorDialog& dialog, int id) : m_dialog(dialog), m_id(id) {}

    protected:
        afx_msg void OnPaint();
        afx_msg void OnLButtonDown(UINT flags, CPoint point);
        afx_msg void OnLButtonUp(UINT flags, CPoint point);
        afx_msg void OnMouseMove(UINT flags, CPoint point);
        DECLARE_MESSAGE_MAP()

    private:
        Shade ShadeAt(CPoint point, CSize size) const;

        CColorDialog& m_dialog;
        const int m_id;
    };

    static Shade ToShade(COLORREF color);
    static COLORREF ToColor(const Shade& shade);
    void SetShade(const Shade& shade, bool updateEdits = true);

    COLORREF m_color;
    Shade m_shade;
    Part m_field, m_strip, m_swatch;
    bool m_isUpdating = false;
};
