/*
 * Carries the changes between two painted versions of a piece into the stored text, which may hold
 * edits of its own. Merge reads all three into named lines, puts moved lines in their new order,
 * decides for each stored line whether it stays, changes or goes, and then inserts what is new.
 * The latest version is read with former names, so a renamed object still meets its old lines.
 * LostLines uses the same comparison to tell what plain replacement would drop.
 */
#include "platform/source/DeclarationMerge.h"

#include "platform/source/DeclarationLines.h"
#include "platform/source/WordMerge.h"

namespace {

class Merge {
public:
    Merge(PieceVersions const& versions, NameMap<std::string> const& names)
        : stored(versions.kind, versions.stored)
        , before(versions.kind, versions.before)
        , now(versions.kind, versions.now, names)
        , formerNames(names)
    {
    }

    std::string Text()
    {
        auto const arranged = Arrange();
        std::vector<std::string> texts;
        std::map<std::string_view, std::size_t> places;
        for (auto const* line : arranged) {
            texts.push_back(TextOf(*line));
            if (!line->name.empty())
                places.insert_or_assign(line->name, texts.size() - 1);
        }
        std::size_t last = 0;
        for (auto const& line : now.All()) { // what is new follows the line behind which it is written
            if (line.name.empty())
                continue;
            // A line missing from the stored text though before and now agree on it was taken out
            // by hand, and it stays out. Only lines that are new or changed are added.
            if (auto const known = places.find(line.name); known != places.end())
                last = known->second;
            else if (auto const* const former = before.Find(line.name);
                     !former || former->meaning != line.meaning)
                texts.at(EndOfLine(last)).append(line.whole);
        }
        std::string text;
        for (std::size_t place = 0; place < texts.size(); ++place) {
            // If "a=1;b=2" loses its second statement, the line end goes with it. The break is
            // added again only where the next piece began a line in the stored text.
            bool const isOpen = !text.empty() && text.back() != '\n'; // the statement that ended it is gone
            if (isOpen && BeginsLine(place))
                text += "\r\n";
            text += texts[place];
        }
        return text;
    }

private:
    // Several statements can stand in one line.
    bool BeginsLine(std::size_t place) const
    {
        return place == 0 || stored.All()[place - 1].whole.ends_with('\n');
    }
    std::size_t EndOfLine(std::size_t place) const
    {
        while (place + 1 < stored.All().size() && !BeginsLine(place + 1))
            ++place;
        return place;
    }

    std::vector<std::string_view> InOrder(DeclarationLines const& lines, char order) const
    {
        std::vector<std::string_view> names;
        // Of lines with the same name only the one that Find returns takes part, so no name is
        // listed twice.
        for (auto const& line : lines.All())
            if (line.order == order && IsKnownToAll(line) && lines.Find(line.name) == &line)
                names.push_back(line.name);
        return names;
    }

    bool IsKnownToAll(DeclaredLine const& line) const
    {
        return stored.Find(line.name) && before.Find(line.name) && now.Find(line.name);
    }

    // Lines that have changed places take them from each other.
    std::vector<DeclaredLine const*> Arrange() const
    {
        std::vector<DeclaredLine const*> arranged;
        std::map<char, std::vector<std::string_view>> moved;
        for (auto const& line : stored.All()) {
            arranged.push_back(&line);
            moved[line.order];
        }
        // Order 0 is left alone, and so is a sort whose order is the same before and now, even if
        // the stored text has another one. The names are put in backwards because they are taken
        // from the end.
        for (auto& [order, names] : moved)
            if (auto next = InOrder(now, order); order && next != InOrder(before, order))
                names.assign(next.rbegin(), next.rend());
        // Only lines known to all three texts change places. Stored A, x, B with the order changed
        // from A B to B A becomes B, x, A. The number of places stays the same, which BeginsLine
        // and EndOfLine rely on.
        for (auto& line : arranged)
            if (auto& names = moved[line->order];
                !names.empty() && IsKnownToAll(*line) && stored.Find(line->name) == line) {
                line = stored.Find(names.back());
                names.pop_back();
            }
        return arranged;
    }

    std::string TextOf(DeclaredLine const& line) const
    {
        auto const* const former = before.Find(line.name);
        auto const* const next = now.Find(line.name);
        // A line stays to the letter when it has no name, when neither version knows it, or when
        // both write it alike. The words are compared as written, so a renamed object counts as a
        // change although its lines were matched by the former name.
        if (line.name.empty() || (former ? next && former->words == next->words : !next))
            return std::string(line.whole);
        auto const begin = static_cast<std::size_t>(line.words.data() - line.whole.data());
        auto const ahead = line.whole.substr(0, begin), behind = line.whole.substr(begin + line.words.size());
        if (!next) // a value that is the usual one now: what somebody has noted beside it stays
            return line.hasComment && !line.order ? std::string(ahead).append(behind) : std::string();
        if (stored.Find(line.name) != &line) // the last one tells the same
            return line.hasComment ? std::string(ahead).append(behind) : std::string();
        // Without a former line the present one stands for both, so no difference between versions
        // is passed on. The blanks and comments around the words are kept as stored.
        return std::string(ahead).append(MergeWordsOf(line, *(former ? former : next), *next)).append(behind);
    }

    std::string MergeWordsOf(
        DeclaredLine const& line, DeclaredLine const& former, DeclaredLine const& next) const
    {
        // A type of the forward part is merged line by line by a second Merge. Its kind is
        // PieceKind::type, which gives no line the order 't', so this goes only one level deep.
        return line.order == 't' // a whole one, of the forward part
            ? Merge({ PieceKind::type, line.words, former.words, next.words }, formerNames).Text()
            : MergeWords(line.words, former.words, next.words, formerNames);
    }

    DeclarationLines const stored, before, now;
    NameMap<std::string> const& formerNames;
};

}

std::string MergeDeclarations(PieceVersions const& versions, NameMap<std::string> const& formerNames)
{
    if (versions.before == versions.now)
        return std::string(versions.stored);
    // With no edits of its own, or with nothing stored, the present text can be taken whole. This
    // also keeps an empty text away from Merge::Text, which needs at least one line to append to.
    if (versions.stored == versions.before || versions.stored.empty())
        return std::string(versions.now);
    return Merge(versions, formerNames).Text();
}

std::vector<std::string> LostLines(PieceVersions const& versions, NameMap<std::string> const& formerNames)
{
    DeclarationLines const stored(versions.kind, versions.stored), before(versions.kind, versions.before),
        now(versions.kind, versions.now, formerNames);
    std::vector<std::string> lost;
    for (auto const& line : stored.All()) {
        auto const* const written = before.Find(line.name);
        bool const isOwn
            = line.hasComment || (!line.name.empty() && (!written || written->meaning != line.meaning));
        // A line that was in the earlier version but is gone from the present one belongs to
        // something deleted and is not reported. Lines without a name are never found, so pure
        // comments are reported each time.
        if (isOwn && (!written || now.Find(line.name)))
            lost.emplace_back(line.whole);
    }
    return lost;
}
