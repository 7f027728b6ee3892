#pragma once
// The pixels behind a device context that draws on paper. Most calls reach the paper themselves; what only knows pixels
// draws here, and goes there as a picture. Between two calls everything is 0.

#include <memory>

#include "platform/gdi/Surface.h"
#include "platform/host/Paper.h"

namespace platform
{

class PageSurface final : public Surface
{
public:
    explicit PageSurface(SIZE size);

    void SetPaper(std::shared_ptr<host::Paper> newPaper);
    host::Paper* TurnedPaper(int edge) override;
    void Changed(const RECT& area) override;

private:
    void Move(const RECT& area);

    UntouchedPixels m_pixels;
    std::shared_ptr<host::Paper> m_paper;
    std::unique_ptr<host::Paper> m_turned;
};

// Draws as on the printer, and onto the output: `corner` is where the printable area begins there, `scale` the output's
// pixels for one of the printer's. Without an output it only measures. Ends with DeleteDC.
HDC CreatePreviewDC(HDC printer, HDC output, host::PaperPoint corner, host::PaperPoint scale);

}
