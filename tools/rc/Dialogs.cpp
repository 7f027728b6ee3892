/*
 * Turns DIALOG and DIALOGEX statements into dialog templates. Dialog() reads the options into
 * separate buffers, since a script may give them in any order, and then writes them in the fixed
 * order of the template. DialogItem() appends the controls one after the other to the same data,
 * so that their alignment counts from the beginning of the template, and Dialog() fills in their
 * number at the end. The two formats differ in the order of the styles, the width of some fields
 * and the help numbers.
 */
#include "Compiler.h"

#include <algorithm>

namespace
{

// Caption contains the bit of Border, and PopupWindow is a popup with border and system menu.
constexpr std::uint32_t Child = 0x40000000, Visible = 0x10000000, Border = 0x00800000, Group = 0x00020000,
                        TabStop = 0x00010000, Caption = 0x00C00000, PopupWindow = 0x80880000, SetFont = 0x40;

// Numbers that stand for the system's window classes in a template, counting on from 0x80.
// ClassNames must keep the same order, as a position there is added to Button.
enum WindowClass { Button = 0x80, Edit, Static, ListBox, ScrollBar, ComboBox };

// What a short control statement implies: its class, the styles added to Child and Visible, and
// whether a text comes before the id. LTEXT thus begins with the style 0x50020000.
struct Control {
    const char* word;
    WindowClass windowClass;
    std::uint32_t style;
    bool hasText;
};

constexpr Control Controls[] = {
    {"LTEXT", Static, 0 | Group, true},
    {"CTEXT", Static, 1 | Group, true},
    {"RTEXT", Static, 2 | Group, true},
    {"ICON", Static, 3, true},
    {"PUSHBUTTON", Button, 0 | TabStop, true},
    {"DEFPUSHBUTTON", Button, 1 | TabStop, true},
    {"CHECKBOX", Button, 2 | TabStop, true},
    {"AUTOCHECKBOX", Button, 3 | TabStop, true},
    {"RADIOBUTTON", Button, 4 | TabStop, true},
    {"STATE3", Button, 5 | TabStop, true},
    {"AUTO3STATE", Button, 6 | TabStop, true},
    {"GROUPBOX", Button, 7, true},
    {"AUTORADIOBUTTON", Button, 9 | TabStop, true},
    {"PUSHBOX", Button, 10 | TabStop, true},
    {"EDITTEXT", Edit, Border | TabStop, false},
    {"LISTBOX", ListBox, 1 | Border, false},
    {"COMBOBOX", ComboBox, TabStop, false},
    {"SCROLLBAR", ScrollBar, 0, false},
};

constexpr const char* ClassNames[] = {"BUTTON", "EDIT", "STATIC", "LISTBOX", "SCROLLBAR", "COMBOBOX"};

std::string UpperText(std::string text)
{
    // Taking the letter as unsigned matters: toupper() is undefined for negative values, which
    // bytes above 127 could be as plain char.
    std::transform(text.begin(), text.end(), text.begin(), [](unsigned char letter) { return std::toupper(letter); });
    return text;
}

}

// A text, or 0xFFFF and a number.
void Compiler::NameOrNumber(Bytes& data)
{
    const Token& token = m_source.Peek();
    // A word counts as text unless a constant of that name is defined. The first word of the
    // result tells the two apart, since 0xFFFF announces a number.
    if (token.kind == Token::Text || (token.kind == Token::Name && !m_source.Constant(token.text))) {
        data.Text(ToWide(m_source.NextText()));
    } else {
        data.Word(0xFFFF);
        data.Word(m_source.Expression());
    }
}

void Compiler::Dialog(const ResourceName& name, bool extended)
{
    Begin();
    std::int64_t place[4], help = 0;
    for (std::int64_t& value : place) {
        value = m_source.Expression();
        m_source.Accept(",");
    }
    // The comma before the help number was taken by the loop above. A word here begins the first
    // option instead.
    if (extended && m_source.Peek().kind == Token::Number)
        help = m_source.Expression();

    std::optional<std::uint32_t> given;
    std::uint32_t style = 0, exStyle = 0;
    Bytes menu, windowClass, title, font;
    // A single 0 means no menu, the usual class and an empty title. The font has no such form: it
    // is left out, and SetFont in the style says whether it is there.
    menu.Word(0), windowClass.Word(0), title.Word(0);
    while (!m_source.Accept("BEGIN") && !m_source.Accept("{")) {
        if (m_source.Accept("STYLE")) {
            given = m_source.Flags(0);
        } else if (m_source.Accept("EXSTYLE")) {
            exStyle = m_source.Flags(0);
        } else if (m_source.Accept("CAPTION")) {
            style |= Caption;
            title = {};
            title.Text(ToWide(m_source.NextText()));
        } else if (m_source.Accept("MENU")) {
            menu = {};
            NameOrNumber(menu);
        } else if (m_source.Accept("CLASS")) {
            windowClass = {};
            NameOrNumber(windowClass);
        } else if (m_source.Accept("FONT")) {
            style |= SetFont;
            std::int64_t size = m_source.Expression();
            m_source.Accept(",");
            std::u16string face = ToWide(m_source.Next());
            // Values that the script leaves out keep these defaults. The older format has no place
            // for them, so there they are read and dropped.
            std::int64_t look[3] = {0, 0, 1}; // weight, italic, character set
            for (std::int64_t& value : look)
                if (m_source.Accept(","))
                    value = m_source.Expression();
            font = {};
            font.Word(size);
            if (extended) {
                font.Word(look[0]);
                font.Byte(int(look[1]));
                font.Byte(int(look[2]));
            }
            font.Text(face);
        } else if (m_source.Accept("LANGUAGE")) {
            // Read to get past it; the resource keeps the language that is set outside the dialog.
            m_source.Expression(), m_source.Accept(","), m_source.Expression();
        } else {
            throw Error(m_source.Peek(), "\"" + m_source.Peek().text + "\" says nothing about a dialog");
        }
    }
    // A caption is part of the usual style; who writes a style means that.
    style = given ? *given | (style & SetFont) : style | PopupWindow;

    Bytes data;
    if (extended) {
        data.Word(1);
        data.Word(0xFFFF);
        data.Double(help);
        data.Double(exStyle);
        data.Double(style);
    } else {
        data.Double(style);
        data.Double(exStyle);
    }
    // The place of the count is remembered and 0 written for now. Later its two bytes are patched,
    // low one first: 300 controls give 0x2C and 0x01.
    size_t countAt = data.Size();
    data.Word(0);
    for (std::int64_t value : place)
        data.Word(value);
    for (const Bytes& part : {menu, windowClass, title, font})
        data.Append(part.Data().data(), part.Size());

    int count = 0;
    for (; !AtEnd(); ++count)
        DialogItem(data, extended);
    data.Patch(countAt, count & 0xFF);
    data.Patch(countAt + 1, count >> 8);
    Add({{}, 5}, name) = std::move(data);
}

void Compiler::DialogItem(Bytes& data, bool extended)
{
    Token word = m_source.Next();
    std::string kind = UpperText(word.text);
    Bytes text, windowClass;
    std::uint32_t style = Child | Visible, exStyle = 0;
    std::int64_t id, place[4] = {}, help = 0;
    auto comma = [&] { m_source.Accept(","); };
    // Commas between the needed values are optional. A value beyond them is read only behind a
    // comma, so an ICON may end after x and y and keep 0 for its size.
    auto readPlace = [&](size_t needed) {
        for (size_t i = 0; i < 4; ++i) {
            if (i >= needed && !m_source.Peek().Is(",") && i > 0)
                break;
            if (i > 0 && !m_source.Accept(",") && i >= needed)
                break;
            place[i] = m_source.Expression();
        }
    };

    if (kind == "CONTROL") {
        NameOrNumber(text), comma();
        id = m_source.Expression(), comma();
        Token className = m_source.Peek();
        // The class is compared in capitals: "Static" is at index 2 and becomes 0x82. Other names
        // go into the template as text.
        auto known = std::find(std::begin(ClassNames), std::end(ClassNames), UpperText(className.text));
        if (known != std::end(ClassNames)) {
            m_source.Next();
            windowClass.Word(0xFFFF);
            windowClass.Word(Button + (known - std::begin(ClassNames)));
        } else {
            NameOrNumber(windowClass);
        }
        comma();
        // The flags start from Child and Visible, so the script needn't repeat them.
        style = m_source.Flags(style), comma();
        readPlace(4);
    } else {
        auto control = std::find_if(std::begin(Controls), std::end(Controls),
                                    [&](const Control& entry) { return kind == entry.word; });
        if (control == std::end(Controls))
            throw Error(word, "\"" + word.text + "\" is no control");
        if (control->hasText)
            NameOrNumber(text), comma();
        else
            text.Word(0);
        id = m_source.Expression(), comma();
        readPlace(kind == "ICON" ? 2 : 4);
        windowClass.Word(0xFFFF);
        windowClass.Word(control->windowClass);
        style |= control->style;
        // Two commas in a row leave the style out: the first is taken here, the second introduces
        // the extended style below. So "14, , 0x20" keeps the control's usual style.
        if (m_source.Accept(",") && !m_source.Peek().Is(","))
            style = m_source.Flags(style);
    }
    if (m_source.Accept(",") && !m_source.Peek().Is(","))
        exStyle = m_source.Flags(0);
    if (extended && m_source.Accept(","))
        help = m_source.Expression();
    Bytes creation;
    if (m_source.Accept("{") || m_source.Accept("BEGIN"))
        RawData(creation, "END");

    // Each control must begin at a multiple of four bytes, so 30 bytes are filled up to 32. The
    // end of the last control isn't filled up.
    data.Align(4);
    if (extended) {
        data.Double(help);
        data.Double(exStyle);
        data.Double(style);
    } else {
        data.Double(style);
        data.Double(exStyle);
    }
    for (std::int64_t value : place)
        data.Word(value);
    // Ids have 32 bits in extended templates and 16 in the older ones.
    extended ? data.Double(id) : data.Word(id);
    data.Append(windowClass.Data().data(), windowClass.Size());
    data.Append(text.Data().data(), text.Size());
    // The size counts the data alone in extended templates, itself too in the older ones.
    data.Word(std::int64_t(creation.Size()) + (creation.Size() && !extended ? 2 : 0));
    // Four bytes of data are thus announced as 4 in an extended template and as 6 in an older one;
    // without data both say 0.
    data.Append(creation.Data().data(), creation.Size());
}
