/*
 * Gives stored sources a random new layout, opens them in their painters, changes the objects at
 * random and checks that saving and undoing lose nothing. ChangeAndSaveAll drives it: for each
 * seed and each entry but the queries it stores a scribbled text, saves it unchanged, then makes
 * three rounds of three changes with a save after each round. The last round undoes everything and
 * must come back to the scribbled text. Chance comes from one generator in the fixture, so a seed
 * repeats its run. The second fixture does the same under a double-byte code page.
 */
#include "controls/ControlRenameUnit.h"
#include "painters/PaintedKinds.h"
#include "platform/CodePage.h"
#include "platform/catalogue/PropertyWords.h"
#include "platform/development/UndoManager.h"
#include "platform/source/TokenScanner.h"
#include "surface/adding/AddControl.h"
#include "surface/adding/ControlAddDeleteUnit.h"
#include "surface/arranging/StackingOrder.h"
#include "surface/opening/PaintedObject.h"
#include "surface/saving/SourceText.h"
#include "tests/Seeds.h"
#include "tests/SourceFolder.h"
#include "tests/painters/ObjectInPainter.h"

#include <random>

namespace {

// Stored texts, written as nobody but a person writes them, and changed in their painters.
class RandomTexts : public ObjectInPainter {
protected:
    // Gives a number from 0 to count - 1. A count of 0 would wrap the upper end to the largest
    // size, so Change looks for an empty list first.
    std::size_t Any(std::size_t count)
    {
        return std::uniform_int_distribution<std::size_t>(0, count - 1)(random);
    }

    // The same, said otherwise.
    std::string Scribble(std::string const& text)
    {
        std::string result;
        // Between the "event name;" line of a script and its "end event" nothing is inserted,
        // indented or respelled; a line there can only get a note at its end.
        bool isBody = false, isContinued = false;
        for (std::size_t at = 0, number = 0; at < text.size(); ++number) {
            auto const end = std::min(text.find("\r\n", at), text.size());
            auto line = text.substr(at, end - at);
            at = std::min(end + 2, text.size());
            auto const note = " // note " + letters + std::to_string(number);
            if (!isContinued && !isBody && Any(8) == 0)
                result += Any(2) ? "\r\n" : "\t/* before " + std::to_string(number) + " */\r\n";
            bool const isScript = line.starts_with("event ") && line.find(';') != line.npos;
            if (!isBody && !isScript && Any(4) == 0)
                line.insert(0, isContinued ? "   " : "\t");
            if (!isBody && !isScript && Any(4) == 0)
                line = Respell(line);
            if (Any(4) == 0)
                line += note;
            // Asks the text as it was, because the new line may end in a note instead of the "&".
            // No line may be inserted between the two halves of a statement.
            isContinued = text[end - 1] == '&';
            isBody = (isBody || isScript) && !line.starts_with("end event");
            result += line + "\r\n";
        }
        return result;
    }

    // Puts about half of the names into capitals, in place. The length stays the same, so the
    // positions of the tokens still to come fit. Other kinds of token keep their spelling.
    std::string Respell(std::string line)
    {
        TokenScanner scanner(line);
        for (auto token = scanner.Next(); token.kind != TokenKind::end; token = scanner.Next())
            if (token.kind == TokenKind::name && Any(2))
                for (auto at = token.begin; at < token.end; ++at)
                    line[at] = static_cast<char>(std::toupper(line[at]));
        return line;
    }

    // The pointers lead into the control list itself, so they are collected anew for each change.
    std::vector<ControlObject*> Own()
    {
        std::vector<ControlObject*> own;
        for (auto& control : painter->record.controlList)
            if (!control.IsMainObject() && !control.IsInherited()
                && control.GetTypeCode() != SystemType::GridsheetBand)
                own.push_back(&control);
        return own;
    }

    // Cases 0 to 3 fall through when the chosen object does not allow them, and 4 to 7 go to the
    // default. A deletion drawn for the main object of a window, for instance, ends as an added
    // button. Returns what was done, for the failure message, or nothing when a rename or an
    // addition was refused.
    std::string Change()
    {
        auto& record = painter->record;
        auto const own = Own();
        auto* const chosen = own.empty() ? record.mainObject : own[Any(own.size())];
        auto const number = letters + std::to_string(Any(900));
        switch (Any(8)) {
        case 0:
            if (!chosen->IsMainObject()) {
                // The name is taken first, since the control is not to be touched after its
                // deletion.
                auto const name = chosen->GetName();
                DeleteControls(record, { chosen });
                return "delete " + name;
            }
            [[fallthrough]];
        case 1:
            if (!chosen->IsMainObject() && !chosen->IsNameFixed()) {
                auto const name = chosen->GetName();
                return RenameAsStep(*chosen, "x_" + number) ? "rename " + name + " x_" + number : "";
            }
            [[fallthrough]];
        case 2:
            if (!chosen->IsMainObject() && record.kind.HasSurface()) { // menus have an order of their own
                MoveTo(record, { chosen }, Any(2) ? Layer::front : Layer::back);
                return "move " + chosen->GetName();
            }
            [[fallthrough]];
        case 3:
            if (record.mainObject->GetTypeCode() == SystemType::Window) {
                auto* const added = AddControl(
                    record, { systemClass(SystemType::CommandButton), *record.mainObject, Point { 10, 10 } });
                return added ? "add " + added->GetName() : "";
            }
            [[fallthrough]];
        default:
            chosen->SetPropertyText(Any(2) ? Property::Tag : Property::Text, number);
            return "set " + chosen->GetName() + " " + number;
        }
    }

    // How the painter writes what it shows.
    std::string Written()
    {
        std::string text;
        for (auto const& piece : WriteSource(painter->record))
            text += piece.text;
        return text;
    }

    void ChangeAndSaveAll(std::vector<unsigned> const& seeds);

    std::mt19937 random;
    std::string letters; // in all that is written
};

void RandomTexts::ChangeAndSaveAll(std::vector<unsigned> const& seeds)
{
    for (auto const& folder : { "/samples", "/tests/surface/stored" })
        ASSERT_TRUE(ImportLibrary(sourceFolder + folder, library.path)) << LibraryFailure();
    auto const writable = vmOpenLibrary(library.path, LibraryAccess::Write);
    for (auto const seed : seeds) {
        // Seeded once for all entries, so what happens to one entry depends on those before it.
        random.seed(seed);
        for (auto const& file : vmLibEnumEntries(*writable, ".*")) {
            if (file.ends_with(".srq"))
                continue;
            auto const name = file.substr(0, file.find('.'));
            SCOPED_TRACE(std::to_string(seed) + ": " + name);
            auto const original = library.Read(file), stored = Scribble(original);
            ASSERT_TRUE(vmLibWriteEntry(*writable, file, stored));
            // The last letter of the file name tells the painter; "n_a.sru" and "u_a.sru" differ
            // just in their prefix.
            auto const& kind = file.ends_with("d") ? gridsheetKind
                : file.ends_with("w")              ? windowKind
                : file.ends_with("m")              ? menuKind
                : file.starts_with("n_")           ? classKind
                                                   : userObjectKind;
            Open(PainterOpenRequest::edit, name, kind);
            ASSERT_TRUE(painter->record.mainObject) << stored;
            ASSERT_TRUE(Save(name));
            ASSERT_EQ(library.Read(file), stored);
            for (int round = 0; round < 3; ++round) {
                std::string changes;
                for (int count = 0; count < 3; ++count)
                    changes += Change() + "; ";
                // Taken before the save and compared after it: a save may not change what the
                // painter would write.
                auto const wanted = Written();
                ASSERT_TRUE(Save(name)) << changes << library.Read(file);
                auto const saved = library.Read(file);
                ASSERT_EQ(Written(), wanted) << changes;
                if (round == 2) {
                    // Goes back past the saves of all three rounds, to the object as it was
                    // opened.
                    while (painter->undo.CanUndo())
                        ASSERT_TRUE(painter->undo.Undo());
                    ASSERT_TRUE(Save(name));
                    ASSERT_EQ(library.Read(file), stored) << changes;
                    // The save after the undo has put the old text into the library, so the
                    // changed one is written back for a fresh painter to read.
                    ASSERT_TRUE(vmLibWriteEntry(*writable, file, saved));
                    Open(PainterOpenRequest::edit, name, kind);
                    ASSERT_EQ(Written(), wanted) << changes << saved;
                }
            }
            Close();
            // The next seed scribbles on the original again, not on what this one left.
            ASSERT_TRUE(vmLibWriteEntry(*writable, file, original));
        }
    }
}

TEST_F(RandomTexts, SayTheSameAfterASaveAndComeBackByUndo) { ChangeAndSaveAll(Seeds({ 1, 2 })); }

// As the first base it is built before the fixture and torn down after it, so the painter lives
// wholly under code page 932.
struct DoubleBytePage {
    DoubleBytePage() { SetCodePage(932); }
    ~DoubleBytePage() { SetCodePage(1252); }
};
class RandomDoubleByteTexts
    : DoubleBytePage
    , public RandomTexts { };

// Their second bytes look like "@", "[", "\\", "]", "^", "`", "{", "|", "}" and "~".
TEST_F(RandomDoubleByteTexts, SayTheSameAfterASaveAndComeBackByUndo)
{
    letters = FromUtf8("АЪЫЬЭЯклмнt表");
    ChangeAndSaveAll(Seeds({ 3 }));
}

}
