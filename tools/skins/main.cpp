// Makes the pictures and style texts of the skinned themes:
//     skins <folder of this tool> <folder for the results>
// A style is a column of palettes.txt, drawn in shapes that all have in common, and described by a template: there,
// {name} stands for a colour and [NAME] for what tells how a picture is cut. Lines of missing pictures are left out.

#include <filesystem>
#include <fstream>
#include <iostream>
#include <stdexcept>

#include "Pictures.h"

namespace
{

// palette names both the column in palettes.txt and the .xml file that results. All styles write
// into one folder, so each needs a palette name and a prefix of its own, or files would overwrite
// each other.
struct StyleFile {
    const char *palette, *resource, *prefix, *number, *type, *text;
    Pictures::Family family;
};

constexpr StyleFile Styles[] = {
    {"Blue2007", "BLUE_IDX_ZYL_OFFICE2007_STYLE", "2007_2_", "2007", "20", "Style.xml", Pictures::Office2007},
    {"Black2007", "BLACK_IDX_ZYL_OFFICE2007_STYLE", "2007_3_", "2007", "20", "Style.xml", Pictures::Office2007},
    {"Aqua2007", "AQUA_IDX_ZYL_OFFICE2007_STYLE", "2007_1_", "2007", "11", "Style.xml", Pictures::Office2007},
    {"Silver2007", "SILVER_IDX_ZYL_OFFICE2007_STYLE", "2007_4_", "2007", "20", "Style.xml", Pictures::Office2007},
    {"Blue2010", "BLUE_IDX_ZYL_OFFICE2010_STYLE", "2010_2_", "2010", "30", "Style.xml", Pictures::Office2010},
    {"Silver2010", "SILVER_IDX_ZYL_OFFICE2010_STYLE", "2010_1_", "2010", "30", "Style.xml", Pictures::Office2010},
    {"Black2010", "BLACK_IDX_ZYL_OFFICE2010_STYLE", "2010_3_", "2010", "30", "Style.xml", Pictures::Office2010},
    {"Carbon", "CARBON_IDX_ZYL_STYLE", "CARBON_", "2007", "20", "Style.xml", Pictures::Carbon},
};

// Fills one template line. missing is set when a picture in square brackets is not found and is
// never reset here, so the caller has to start each line with false.
std::string Replace(const std::string& line, const StyleFile& style, const Palette& colors, const Pictures& pictures,
                    bool& missing)
{
    std::string result;
    for (size_t i = 0; i < line.size(); ++i) {
        const char closing = line[i] == '{' ? '}' : line[i] == '[' ? ']' : '\0';
        const size_t end = closing ? line.find(closing, i) : std::string::npos;
        // An opening bracket without its closing one is copied like any other character.
        if (end == std::string::npos) {
            result += line[i];
            continue;
        }
        const std::string name = line.substr(i + 1, end - i - 1);
        if (closing == ']') {
            const Picture* picture = pictures.Find(name);
            missing = missing || !picture;
            result += picture ? picture->ToStyle() : "";
        } else if (name == "NUMBER") {
            result += style.number;
        } else if (name == "TYPE") {
            result += style.type;
        } else if (name == "PREFIX") {
            result += style.prefix;
        } else {
            result += colors[name].ToStyle();
        }
        // Goes on behind the closing bracket, so inserted text is not searched for brackets again.
        i = end;
    }
    return result;
}

// Binary mode keeps "\n" as one byte on every platform. A file that did not open fails at the
// output already, so the one test after flush covers opening and writing.
void Write(const std::filesystem::path& path, const std::string& text)
{
    std::ofstream file(path, std::ios::binary);
    file << text;
    if (!file.flush())
        throw std::runtime_error("can't write " + path.string());
}

void Run(const std::filesystem::path& source, const std::filesystem::path& target)
{
    const std::vector<Palette> palettes = Palette::Read((source / "palettes.txt").string());
    std::filesystem::create_directories(target);
    std::string script;
    for (const StyleFile& style : Styles) {
        const Palette* colors = nullptr;
        // Goes through all palettes, so the last one of a fitting name counts. The pointer leads
        // into palettes, which has to stay unchanged while it is used.
        for (const Palette& palette : palettes)
            colors = palette.GetName() == style.palette ? &palette : colors;
        if (!colors)
            throw std::runtime_error(std::string("no palette ") + style.palette);
        Pictures pictures(*colors, style.family);
        // The oldest style knows fewer pictures; bars, toolbars and captions are filled by gradients there.
        if (std::string(style.type) == "11") {
            // Has to come before the template is filled: a removed picture then counts as missing,
            // its lines are left out, and no file is written for it.
            for (const char* name : {"COMBOBOX_BTN", "MENU_BTN_V_SEPARATOR", "OUTLOOK_BAR_BACK", "OUTLOOK_BTN_PAGE",
                                     "RB_BRD_QAT", "RB_BTN_DEF_ICON", "RB_BTN_DEF_QAT", "RB_BTN_LAUNCH",
                                     "RB_CAT_TAB_SEP", "RB_PNL_MAIN", "RB_PNL_MAIN_BRD", "RB_PNL_QAT"})
                pictures.Remove(name);
        }

        // Opened anew for each style, since the loop below reads it to its end.
        std::ifstream form(source / style.text);
        if (!form)
            throw std::runtime_error(std::string("can't read ") + style.text);
        std::string text;
        for (std::string line; std::getline(form, line);) {
            bool missing = false;
            const std::string filled = Replace(line, style, *colors, pictures, missing);
            if (!missing)
                text += filled + "\n";
        }
        const std::string textFile = std::string(style.palette) + ".xml";
        Write(target / textFile, text);
        // Each style adds one line for its text and one for each picture, such as
        // "2007_2_RB_KEYTIP_BACK" SVG "2007_2_RB_KEYTIP_BACK.svg".
        script += std::string(style.resource) + " STYLE_XML \"" + textFile + "\"\n";
        for (const auto& [name, picture] : pictures.GetAll()) {
            const std::string file = style.prefix + name + ".svg";
            Write(target / file, picture.ToSvg());
            script += "\"" + std::string(style.prefix) + name + "\" SVG \"" + file + "\"\n";
        }
    }
    // Written last, so an exception in any style leaves the pictures made so far but no new
    // script.
    Write(target / "Skins.rc", script);
}

}

// Returns 2 for a wrong number of arguments and 1 when Run throws, so that a build can stop on
// either. The count is 3 because the program's own name comes first.
int main(int count, char** arguments)
{
    if (count != 3) {
        std::cerr << "skins <folder of the palettes> <folder for the results>\n";
        return 2;
    }
    try {
        Run(arguments[1], arguments[2]);
    } catch (const std::exception& error) {
        std::cerr << "skins: " << error.what() << "\n";
        return 1;
    }
    return 0;
}
