// Every surface from which a colour is picked; they follow each other. The right wheel holds several colours.

#include "controls/ZynColorPickerCtrl.h"
#include "core/ZynWindowGuard.h"
#include "gallery/Board.h"

namespace
{

using Picker = CZynColorPickerCtrl;

class Pickers : public gallery::Board
{
public:
    explicit Pickers(CWnd* parent) : Board(parent)
    {
        // The position in this table is the index into m_pickers, and code below relies on it: 0
        // and 1 become neighbours and 7 holds several colours. There are eight entries for the
        // eight pickers, so a new one needs a larger array.
        const struct {
            int type, x, y, width, height;
        } places[] = {
            {Picker::Honeycomb, 12, 12, 220, 200}, {Picker::GrayRow, 12, 220, 220, 50},
            {Picker::Picture, 244, 12, 240, 160},  {Picker::LuminanceBar, 492, 8, 36, 168},
            {Picker::HueStrip, 244, 184, 240, 28}, {Picker::Preview, 244, 224, 240, 46},
            {Picker::Wheel, 12, 286, 220, 200},    {Picker::Wheel, 244, 286, 240, 200},
        };
        for (int i = 0; i < int(std::size(places)); ++i) {
            const auto& place = places[i];
            m_pickers[i].SetType(place.type);
            // Ids are the index plus 1; OnCommand subtracts the 1 again to find the picker.
            m_pickers[i].Create(u"", WS_CHILD | WS_VISIBLE | WS_TABSTOP | BS_OWNERDRAW,
                                CRect(CPoint(S(place.x), S(place.y)), CSize(S(place.width), S(place.height))), this,
                                UINT(i + 1));
            m_pickers[i].SendMessage(ZYLM_ONSETCONTROLVMMODE, TRUE);
            m_pickers[i].SetOldColor(RGB(0, 120, 212));
            m_pickers[i].SetColor(RGB(0, 153, 255));
        }
        // The link is set in both directions, from the honeycomb to the grey row and back.
        m_pickers[0].m_pNeighbour = &m_pickers[1];
        m_pickers[1].m_pNeighbour = &m_pickers[0];
        Picker& scheme = m_pickers[7];
        scheme.m_pins = {{0.1, 0.6, 0.8}, {0.3, 0.5, 0.5}, {0.6, 0.4, 0.9}};
        scheme.m_bShowLines = TRUE;
        scheme.SetCurrentPin(1);
    }

protected:
    BOOL OnCommand(WPARAM wParam, LPARAM) override
    {
        // Id 3 gives source 2. The wheel with several pins has id 8, so source 7, and is turned
        // away below: it neither leads the others nor follows them.
        const int source = LOWORD(wParam) - 1;
        if (source < 0 || source > 6)
            return FALSE;
        // A copy, so the colour passed on stays the same during the loop, whatever happens to the
        // picker it came from.
        const Picker::Shade shade = m_pickers[source].GetHLS();
        const CZynWindowGuard guard(this); // each is painted at once
        // Painting at once can run other code, which may destroy this window and m_pickers with
        // it. The guard is therefore asked before each picker is touched, and no member is used
        // after the loop. The source is left out because it already has the colour.
        for (int i = 0; i < 7 && guard.IsAlive(); ++i)
            if (i != source)
                m_pickers[i].SetHLS(shade.hue, shade.luminance, shade.saturation);
        return TRUE;
    }

private:
    Picker m_pickers[8];
};

gallery::Page page(
    u"ColorPickers", [](HWND window) { gallery::Show<Pickers>(CWnd::FromHandle(window)); }, 540, 500);

}
