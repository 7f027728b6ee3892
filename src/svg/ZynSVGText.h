#pragma once
// A line of text, and the runs that follow it with fonts, colours and places of their own.

#include "svg/ZynSVGBase.h"

class CZynSVGText : public CZynSVGBase
{
    DECLARE_DYNCREATE(CZynSVGText)

public:
    CZynSVGText() = default;
    CZynSVGText(CZynSVGBase* parent, const CZynXmlElement& element);

    const CString& GetText() const { return m_said.text; } // without the runs
    BOOL HasRuns() const { return !m_runs.empty(); }

    void CopyFrom(const CZynSVGBase& other) override;
    BOOL IsEqual(const CZynSVGBase& other) const override;
    void ApplyStyleSheet() override;
    void Recolor(CZynSVGRecoloring& recoloring) override;
    BOOL Draw(CZynGraphicsManager* manager) override;
    void PrepareLayout(CZynGraphicsManager* manager) override;
    CZynRect GetBoundingRect() const override { return m_bounds; } // once it has been laid out
    CZynRect GetPaintedRect(CZynGraphicsManager&) const override { return m_bounds; }

private:
    struct Offset {
        double value = 0;
        BOOL isInEm = FALSE; // counts font sizes

        double Resolve(double fontSize) const { return isInEm ? value * fontSize : value; }
        bool operator==(const Offset&) const = default;
    };
    struct Values {
        CString text;
        BOOL isBlankBefore = FALSE; // white space parts it from the text around it
        BOOL isBlankAfter = FALSE;
        std::optional<double> x; // without one the run goes on where the text before it ends
        std::optional<Offset> y;
        double dx = 0;
        Offset dy;

        bool operator==(const Values&) const = default;
    };

    static Offset ReadOffset(const CString& text);
    void ReadText(const CZynXmlElement& element);
    void SetText(const CString& written);
    // A text in its place.
    struct Piece {
        const CZynSVGText* text;
        CZynRect box;
        bool isPlaced; // by an x of its own, or of a run around it
    };

    // How far below its y the baseline lies.
    double GetDrop(CZynGraphicsManager& manager, const CZynTextFormat& format) const;
    CZynPoint GetStart(CZynGraphicsManager& manager) const;
    std::vector<Piece> Place(CZynGraphicsManager& manager) const;
    // The pen goes from run to run, along the baseline.
    void PlaceRuns(CZynGraphicsManager& manager, CZynPoint& pen, std::vector<Piece>& pieces) const;
    void Paint(CZynGraphicsManager& manager, const CZynRect& box) const;

    Values m_said;
    std::vector<std::unique_ptr<CZynSVGText>> m_runs;
    CZynRect m_bounds;
};
