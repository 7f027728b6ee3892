/*
 * Builds the tree of elements from XML and passes work such as styling, resolving references and
 * recolouring down to the children. ReadChildren makes each child through a table of tags, or as a
 * copy for "use", and AppendChild takes ownership and registers its id. Ids, style rules and the
 * count of copies are kept by the root for the whole picture, so groups further down reach for the
 * root to change them. The ids map to plain pointers into the tree and must be dropped before
 * their elements go.
 */
#include "svg/ZynSVGGroup.h"

#include "core/ZynXmlDocument.h"
#include "svg/ZynSVG.h"
#include "svg/ZynSVGClipPath.h"
#include "svg/ZynSVGFilter.h"
#include "svg/ZynSVGGradient.h"
#include "svg/ZynSVGPath.h"
#include "svg/ZynSVGShapes.h"
#include "svg/ZynSVGText.h"

IMPLEMENT_DYNCREATE(CZynSVGGroup, CZynSVGBase)

BOOL CZynSVGGroup::m_bFoldDropShadows = TRUE;

// One class serves several tags, so the name is taken from the element. The children are read at
// once, which makes the whole subtree before the constructor returns.
CZynSVGGroup::CZynSVGGroup(CZynSVGBase* parent, const CZynXmlElement& element, BOOL isDefinition)
    : CZynSVGBase(parent, element), m_isDefinition(isDefinition)
{
    m_own.tagName = element.GetTagName();
    ReadChildren(element);
}

void CZynSVGGroup::AppendChild(std::unique_ptr<CZynSVGBase> child)
{
    // The first element of a name keeps it.
    auto* root = dynamic_cast<CZynSVGGroup*>(GetRoot());
    // The plain pointer stays valid after the move below, since moving a unique_ptr does not move
    // the element. Elements without an id are not registered.
    if (root && !child->GetId().IsEmpty())
        root->m_ids.emplace(child->GetId(), child.get());
    m_children.push_back(std::move(child));
}

// Has to run before the child is destroyed, or the root would keep a dangling pointer under its
// id.
void CZynSVGGroup::Forget(const CZynSVGBase& child)
{
    if (auto* root = dynamic_cast<CZynSVGGroup*>(GetRoot()))
        std::erase_if(root->m_ids, [&](const auto& entry) { return entry.second == &child; });
}

void CZynSVGGroup::RemoveAllChildren()
{
    m_copies = 0;
    m_children.clear();
    m_styleSheet.clear();
    m_ids.clear();
}

// --- Reading

namespace
{

// Gives constructors a common signature so that they fit into the table below. Extra constants are
// passed on to the constructor, such as TRUE, which makes "defs" a group of definitions.
template <class Element, auto... Arguments>
std::unique_ptr<CZynSVGBase> Make(CZynSVGBase* parent, const CZynXmlElement& element)
{
    return std::make_unique<Element>(parent, element, Arguments...);
}

constexpr struct {
    svg::Text tag;
    std::unique_ptr<CZynSVGBase> (*make)(CZynSVGBase* parent, const CZynXmlElement& element);
} Elements[] = {
    {u"path", Make<CZynSVGPath>},
    {u"g", Make<CZynSVGGroup>},
    {u"a", Make<CZynSVGGroup>},
    {u"defs", Make<CZynSVGGroup, TRUE>},
    {u"svg", Make<CZynSVG>},
    {u"symbol", Make<CZynSVGSymbol>},
    {u"circle", Make<CZynSVGEllipse>},
    {u"ellipse", Make<CZynSVGEllipse>},
    {u"rect", Make<CZynSVGRect>},
    {u"line", Make<CZynSVGLine>},
    {u"polyline", Make<CZynSVGPolygon, FALSE>},
    {u"polygon", Make<CZynSVGPolygon, TRUE>},
    {u"clipPath", Make<CZynSVGClipPath>},
    {u"mask", Make<CZynSVGMask>},
    {u"text", Make<CZynSVGText>},
    {u"marker", Make<CZynSVGMarker>},
    {u"linearGradient", Make<CZynSVGLinearGradient>},
    {u"radialGradient", Make<CZynSVGRadialGradient>},
    {u"filter", Make<CZynSVGFilter>},
    {u"feOffset", Make<CZynSVGFilterOffset>},
    {u"feGaussianBlur", Make<CZynSVGFilterGaussianBlur>},
    {u"feColorMatrix", Make<CZynSVGFilterColorMatrix>},
    {u"feComponentTransfer", Make<CZynSVGFilterComponentTransfer>},
    {u"feDropShadow", Make<CZynSVGFilterDropShadow>},
    {u"feFlood", Make<CZynSVGFilterFlood>},
    {u"feConvolveMatrix", Make<CZynSVGFilterConvolveMatrix>},
    {u"feDiffuseLighting", Make<CZynSVGFilterDiffuseLighting>},
    {u"feSpecularLighting", Make<CZynSVGFilterSpecularLighting>},
};

}

void CZynSVGGroup::ReadChildren(const CZynXmlElement& element)
{
    // Children are appended one by one in document order, so the ids of earlier elements are
    // already registered when a "use" asks for its original. A child that cannot be made is left
    // out and reading goes on with the next.
    const CZynXmlNodeList nodes = element.GetChildNodes();
    const int count = nodes.GetLength();
    for (int i = 0; i < count; ++i) {
        const CZynXmlElement child(nodes.GetItem(i));
        if (child.IsEmpty())
            continue; // texts, comments
        const CString tag = child.GetTagName();
        if (tag == u"title")
            m_own.title = child.GetText();
        else if (tag == u"desc")
            m_own.description = child.GetText();
        else if (tag == u"style")
            ReadStyleSheet(svg::View(child.GetText()));
        else if (auto made = tag == u"use" ? CreateUseCopy(child) : CreateElement(tag, child))
            AppendChild(std::move(made));
    }
    // Waits until the children are all there, because the chains are recognised by their
    // neighbours.
    if (m_bFoldDropShadows)
        FoldDropShadows();
}

std::unique_ptr<CZynSVGBase> CZynSVGGroup::CreateElement(const CString& tag, const CZynXmlElement& element)
{
    // Tags have to match exactly, including case. An unknown one is reported and left out together
    // with everything inside it.
    for (const auto& known : Elements) {
        if (known.tag == svg::View(tag))
            return known.make(this, element);
    }
    Report(u"CZynSVGImage: Unsupported element: " + tag);
    return nullptr;
}

// Two chains of steps that drawing programs write for drop shadows.
void CZynSVGGroup::FoldDropShadows()
{
    // When nothing is found this gives the number of children, which the range check in the next
    // helper then turns down.
    auto find = [&](auto&& isWanted) {
        const auto found = std::find_if(m_children.begin(), m_children.end(), isWanted);
        return size_t(found - m_children.begin());
    };
    auto is = [&]<class Step>(size_t index, Step*& step) {
        step = index < m_children.size() ? dynamic_cast<Step*>(m_children[index].get()) : nullptr;
        return step != nullptr;
    };
    // Say first is 2 and count is 3: the shadow takes place 2, and places 3 and 4 are erased. The
    // steps are forgotten while they still exist, and the shadow is made from the values before
    // the steps that supplied them are destroyed.
    auto replace = [&](size_t first, size_t count, const CZynSVGShadowValues& values, const CZynColor& color) {
        for (size_t i = first; i < first + count; ++i)
            Forget(*m_children[i]);
        auto shadow = std::make_unique<CZynSVGFilterDropShadow>(values, color);
        // This constructor takes no parent, so the link is set by hand.
        shadow->m_parent = this;
        m_children[first] = std::move(shadow);
        m_children.erase(m_children.begin() + first + 1, m_children.begin() + first + count);
    };
    CZynSVGFilterOffset* offset;
    CZynSVGFilterGaussianBlur* blur;
    CZynSVGFilterFlood* flood;
    CZynSVGFilterColorMatrix* matrix;
    // The first chain is offset, blur, flood, directly one after the other and starting at the
    // first offset in the group. The shadow keeps the flood colour as it is.
    size_t at = find([](const auto& child) { return dynamic_cast<CZynSVGFilterOffset*>(child.get()); });
    if (is(at, offset) && is(at + 1, blur) && is(at + 2, flood))
        replace(at, 3, {blur->GetValues().deviation, offset->GetValues()}, flood->GetFloodColor());
    // The second chain is flood, colour matrix, offset, blur. It is looked for in the list as the
    // first replacement left it, and its shadow has an opacity of 0.5 whatever the flood says.
    at = find([](const auto& child) { return dynamic_cast<CZynSVGFilterFlood*>(child.get()); });
    if (is(at, flood) && is(at + 1, matrix) && is(at + 2, offset) && is(at + 3, blur)) {
        CZynColor color = flood->GetFloodColor();
        color.a = 0.5;
        replace(at, 4, {blur->GetValues().deviation, offset->GetValues()}, color);
    }
}

// --- "use"

std::unique_ptr<CZynSVGBase> CZynSVGGroup::CreateUseCopy(const CZynXmlElement& element)
{
    // Makes a full copy of the original and places it by a list of transforms in this order: those
    // of the "use" element, its x and y offset, those of the original, and a scale if a size is
    // given. Returns nullptr after a report when there is nothing to copy.
    CString id = element.GetAttribute(u"xlink:href");
    if (id.IsEmpty())
        id = element.GetAttribute(u"href");
    id.Delete(0); // the number sign
    const auto* original = FindElement<CZynSVGBase>(id);
    // The picture itself is not complete, and would hold its own copy.
    const bool isSymbol = dynamic_cast<const CZynSVGSymbol*>(original);
    std::unique_ptr<CZynSVGBase> copy = original && original != GetRoot()
                                            ? original->Clone(this, isSymbol ? RUNTIME_CLASS(CZynSVGViewBox) : nullptr)
                                            : nullptr;
    if (!copy) {
        Report(u"cannot create used element: " + id);
        return nullptr;
    }

    // What the "use" element says comes on top of what the original says; so does its place.
    std::vector<CZynMatrix>& transforms = copy->m_own.transforms;
    // The copy brings the original's transforms along. They are removed so that those of the "use"
    // element come first, and are put back after the offset.
    transforms.clear();
    copy->ReadAttributes(element, TRUE);

    CZynSVG* document = GetDocument();
    // A percentage is a part of the document's size: x="10%" in a document 200 wide gives 20.
    // Without a document it gives 0.
    auto readOffset = [&](LPCTSTR name, double whole) {
        const CString text = element.GetAttribute(name);
        const double value = svg::ParseLength(svg::View(text));
        return text.Find(u'%') < 0 ? value : value / 100 * whole;
    };
    const CZynPoint offset(readOffset(u"x", document ? document->GetWidth() : 0),
                           readOffset(u"y", document ? document->GetHeight() : 0));
    if (offset != CZynPoint())
        transforms.emplace_back(1, 0, 0, 1, offset.x, offset.y);
    transforms.insert(transforms.end(), original->m_own.transforms.begin(), original->m_own.transforms.end());

    // Parts of the original's size, or a size to fit it into.
    bool isWidthAbsolute, isHeightAbsolute;
    CZynSize factors(svg::ReadRelativeNumber(element, u"width", 0, isWidthAbsolute),
                     svg::ReadRelativeNumber(element, u"height", 0, isHeightAbsolute));
    if (!isWidthAbsolute)
        factors.cx /= 100;
    if (!isHeightAbsolute)
        factors.cy /= 100;
    // A size of zero, a negative one and a missing one are treated alike, as not given.
    const bool hasWidth = factors.cx > 0, hasHeight = factors.cy > 0;
    if (!hasWidth && !hasHeight)
        return copy;
    if (!hasHeight || isHeightAbsolute) {
        const CZynRect bounds = original->GetBoundingRect();
        // An original without a size cannot be scaled to one, and the division below would be by
        // zero. The copy keeps its natural size.
        if (bounds.Size().IsEmpty())
            return copy;
        factors = {factors.cx / std::abs(bounds.Width()), factors.cy / std::abs(bounds.Height())};
    }
    if (!hasWidth)
        factors.cx = original->IsPreserveAspectRatio() ? factors.cy : 1;
    if (!hasHeight)
        factors.cy = original->IsPreserveAspectRatio() ? factors.cx : 1;
    // With width 50 and height 20 for an original of 100 by 80 the factors are 0.5 and 0.25.
    // Keeping the aspect ratio takes 0.25 for both, so that the copy fits inside the given size.
    if (original->IsPreserveAspectRatio())
        factors.cx = factors.cy = std::min(factors.cx, factors.cy);
    transforms.emplace_back(factors.cx, 0, 0, factors.cy, 0, 0);
    return copy;
}

void CZynSVGGroup::CopyFrom(const CZynSVGBase& other)
{
    CZynSVGBase::CopyFrom(other);
    const auto& group = static_cast<const CZynSVGGroup&>(other);
    RemoveAllChildren();
    m_isDefinition = group.m_isDefinition;
    m_styleSheet = group.m_styleSheet;
    // Groups that each hold two copies of the one before grow quickly: from a single shape, the
    // fifteenth already holds 32768. The limit stops this.
    constexpr int MaxCopies = 20000;
    auto* root = dynamic_cast<CZynSVGGroup*>(GetRoot());
    const bool isSamePicture = root && root == other.GetRoot();
    for (const auto& child : group.m_children) {
        // The count lives in the root and rises only for copies within one picture; copying into
        // another picture is not limited. Past the limit copying stops with a report, and the
        // children copied so far stay.
        auto copy = isSamePicture && ++root->m_copies > MaxCopies ? nullptr : child->Clone(this);
        if (!copy) {
            Report(u"CZynSVGGroup: cannot create copy of element: " + child->GetId());
            return;
        }
        AppendChild(std::move(copy));
    }
}

BOOL CZynSVGGroup::IsEqual(const CZynSVGBase& other) const
{
    const auto* group = dynamic_cast<const CZynSVGGroup*>(&other);
    // Children are compared in order, and groups with different numbers of children are unequal.
    return group && CZynSVGBase::IsEqual(other) && m_styleSheet == group->m_styleSheet &&
           std::equal(m_children.begin(), m_children.end(), group->m_children.begin(), group->m_children.end(),
                      [](const auto& a, const auto& b) { return a->IsEqual(*b); });
}

// --- Style sheets

void CZynSVGGroup::ReadStyleSheet(svg::Text text)
{
    // Rules go to the root, so a style element deep in the tree works for the whole picture.
    auto* root = dynamic_cast<CZynSVGGroup*>(GetRoot());
    if (!root)
        return;
    // Text outside braces gathers as selectors, text inside as declarations. Blanks are dropped
    // except within a value: "fill : red; stroke: 1 2" becomes "fill: red;stroke: 1 2".
    std::u16string selectors, declarations;
    bool hasRule = false, isInValue = false;
    int depth = 0;
    for (size_t i = 0; i < text.size(); ++i) {
        const char16_t c = text[i];
        if (text.substr(i).starts_with(u"/*")) {
            const size_t end = text.find(u"*/", i + 2);
            if (end == svg::Text::npos)
                break;
            // Stops on the closing slash, and the loop steps past it. A comment that never ends
            // drops the rest of the text.
            i = end + 1;
        } else if (c == u'{') {
            ++depth;
        } else if (c == u'}') {
            isInValue = false;
            // Only the brace that closes the outermost block ends a rule. The test for a positive
            // depth keeps a stray closing brace from making it negative.
            if (depth > 0 && --depth > 0)
                continue;
            // ".a, .b {fill:red}" adds the same declarations under ".a" and ".b". Rules for "svg"
            // are applied to the group being read and not stored.
            for (const svg::Text selector : svg::SplitTokens(selectors, u",")) {
                hasRule = true;
                if (selector == u"svg")
                    ApplyStyleText(declarations);
                else
                    root->m_styleSheet[CString(selector)].MergeStyle(CZynSVGStyle(declarations));
            }
            selectors.clear();
            declarations.clear();
        } else if (depth == 0) {
            if (c == u';')
                selectors.clear(); // "@import ...;" and the like stand before rules
            else if (!svg::IsBlank(c))
                selectors += c;
        } else if (isInValue || !svg::IsBlank(c)) {
            isInValue = c == u':' || (isInValue && c != u';');
            declarations += c;
        }
    }
    // Text without rules, such as "fill:red", is taken as declarations for this group.
    if (!hasRule)
        ApplyStyleText(text);
}

// Looks only in this group's own map, which ReadStyleSheet fills at the root. The pointer stays
// good until the entry is removed.
const CZynSVGStyle* CZynSVGGroup::FindStyle(const CString& selector) const
{
    const auto found = m_styleSheet.find(selector);
    return found == m_styleSheet.end() ? nullptr : &found->second;
}

void CZynSVGGroup::ApplyStyleSheet()
{
    CZynSVGBase::ApplyStyleSheet();
    for (const auto& child : m_children)
        child->ApplyStyleSheet();
}

void CZynSVGGroup::ResolveReferences()
{
    for (const auto& child : m_children)
        child->ResolveReferences();
}

// The root knows all.
CZynSVGBase* CZynSVGGroup::FindById(const CString& id)
{
    if (CZynSVGBase* self = CZynSVGBase::FindById(id))
        return self;
    const auto found = m_ids.find(id);
    if (found != m_ids.end())
        return found->second;
    for (const auto& child : m_children) {
        // The root does not search its children, since AppendChild has registered their ids with
        // it. Other groups have no ids of their own and search downwards.
        CZynSVGBase* element = m_parent ? child->FindById(id) : nullptr;
        if (element)
            return element;
    }
    return nullptr;
}

void CZynSVGGroup::Recolor(CZynSVGRecoloring& recoloring)
{
    // Marked before going down, so that elements reaching each other through references cannot
    // recurse without end.
    if (!recoloring.reached.insert(this).second)
        return;
    CZynSVGBase::Recolor(recoloring);
    for (const auto& child : m_children)
        child->Recolor(recoloring);
}

void CZynSVGGroup::PrepareLayout(CZynGraphicsManager* manager)
{
    // A group without children counts as text only. The loop does not stop at the first other
    // child, because the rest still need their layout.
    m_isTextOnly = TRUE;
    for (const auto& child : m_children) {
        child->PrepareLayout(manager);
        if (!dynamic_cast<CZynSVGText*>(child.get()))
            m_isTextOnly = FALSE;
    }
}

CZynRect CZynSVGGroup::GetBoundingRect() const
{
    CZynRect all;
    for (const auto& child : m_children) {
        CZynRect bounds = child->GetBoundingRect();
        // UnionRect takes a rectangle with swapped sides as empty, so it is put in order first.
        // Hidden children and definitions count here, unlike in GetPaintedRect.
        bounds.NormalizeRect();
        all.UnionRect(all, bounds);
    }
    return all;
}
