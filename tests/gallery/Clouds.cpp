// A tree map in both layouts, and tag clouds.

#include "gallery/Board.h"
#include "visual/ZynTagCloud.h"
#include "visual/ZynTreeMap.h"

namespace
{

struct Folder {
    const char16_t* name;
    COLORREF color;
    std::vector<std::pair<const char16_t*, double>> files;
};

// Within a folder the sizes fall from first to last. The folders' totals fall too, from 1910 for
// the pictures to 302 for the books.
const std::vector<Folder> Folders{
    {u"Pictures",
     RGB(46, 117, 214),
     {{u"Holidays", 820}, {u"Family", 610}, {u"Birds", 300}, {u"Scans", 120}, {u"Old", 60}}},
    {u"Music", RGB(22, 140, 100), {{u"Chamber", 430}, {u"Jazz", 380}, {u"Songs", 160}, {u"Radio", 45}}},
    {u"Work",
     RGB(200, 96, 24),
     {{u"Reports", 260}, {u"Plans", 210}, {u"Letters", 90}, {u"Tables", 85}, {u"Drafts", 20}}},
    {u"Books", RGB(130, 80, 200), {{u"Novels", 150}, {u"Atlas", 140}, {u"Poems", 12}}},
};

const std::pair<const char16_t*, double> Words[]{
    {u"harbour", 42},    {u"lantern", 18}, {u"river", 77},    {u"orchard", 25}, {u"market", 58}, {u"bridge", 64},
    {u"meadow", 31},     {u"tower", 49},   {u"workshop", 22}, {u"library", 83}, {u"garden", 91}, {u"station", 37},
    {u"lighthouse", 12}, {u"theatre", 45}, {u"mill", 9},      {u"square", 53},  {u"museum", 61}, {u"ferry", 15},
    {u"observatory", 7}, {u"bakery", 68},  {u"canal", 29},    {u"hill", 34},    {u"park", 88},   {u"school", 71}};

void Fill(CZynTreeMap& map)
{
    for (const Folder& folder : Folders) {
        // Only the files carry a size; the group is given a colour and a name. The pointer is
        // still used after AddGroup, to hang the files below it.
        auto* group = new CZynTreeMapGroup(CZynBrush(CZynColor(folder.color)), folder.name);
        map.AddGroup(group);
        for (const auto& [name, size] : folder.files)
            group->AddSubNode(new CZynTreeMapNode(size, name));
    }
}

void Fill(CZynTagCloud& cloud)
{
    for (const auto& [word, value] : Words)
        cloud.Add(new CZynTagCloudElement(word, value));
}

class Host : public gallery::Board
{
public:
    explicit Host(CWnd* parent) : gallery::Board(parent)
    {
        // Each pass makes one column: a map with a cloud below it, the second column 354 to the
        // right. Maps get the ids 1 and 2, clouds 3 and 4. Both maps hold the same folders, so
        // only the layout differs.
        for (int i = 0; i < 2; ++i) {
            m_maps[i].m_bToolTips = TRUE;
            m_maps[i].CreateCtrl(Place(12 + i * 354, 12, 342, 240), this, UINT(1 + i));
            m_maps[i].GetTreeMap()->SetLayoutType(i ? CZynTreeMap::LayoutSliceAndDice : CZynTreeMap::LayoutBisection);
            Fill(*m_maps[i].GetTreeMap());
            // The two kinds of tip are split between the clouds: the first has tool tips, the
            // second info tips, and neither has both.
            m_clouds[i].m_bToolTips = i == 0;
            m_clouds[i].EnableInfoTips(i == 1); // a tip that follows the mouse
            m_clouds[i].CreateCtrl(Place(12 + i * 354, 264, 342, i ? 150 : 204), this, UINT(3 + i),
                                   WS_CHILD | WS_VISIBLE | WS_TABSTOP);
            Fill(*m_clouds[i].GetTagCloud());
            m_clouds[i].GetTagCloud()->ApplyColors(TRUE, FALSE);
        }
        // The same words in two orders: by label the first cloud begins with bakery, bridge and
        // canal; by value, descending, the second begins with garden at 91, park at 88 and library
        // at 83.
        m_clouds[0].GetTagCloud()->SetSortOrder(CZynTagCloud::SortByLabel);
        m_clouds[1].GetTagCloud()->SetSortOrder(CZynTagCloud::SortByValue);
        m_clouds[1].GetTagCloud()->SetSortDescending(TRUE);
        m_clouds[1].GetTagCloud()->m_bUnderlineHighlighted = TRUE;
    }

private:
    // Scales the edges rather than width and height, so that equal coordinates land on the same
    // pixel after rounding, whichever control they belong to.
    CRect Place(int x, int y, int width, int height) { return {S(x), S(y), S(x + width), S(y + height)}; }

    CZynTreeMapCtrl m_maps[2];
    CZynTagCloudCtrl m_clouds[2];
};

void Open(HWND window)
{
    // Being static, the application object is made on the first call and lives until the program
    // ends, so that opening the page again doesn't make a second one.
    static CWinApp app(u"Clouds");
    new Host(CWnd::FromHandle(window));
}

gallery::Page page(u"TreeMapsAndClouds", Open, 720, 480);

}
