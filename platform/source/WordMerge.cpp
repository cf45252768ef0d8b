/*
 * Carries changes from regenerated source text into the stored text, keeping the stored spelling,
 * blanks and comments where it can. Texts are cut into words with their offsets, two versions are
 * compared word by word, and the differing ranges are replaced in a copy of the stored text. A
 * text with a list is merged in three parts: the sentence before it, the items matched by key, and
 * the sentence behind it. MergeWords checks its result against `now` and falls back to `now`,
 * whereas MergeValues gives up with nothing.
 */
#include "platform/source/WordMerge.h"

#include "platform/CodePage.h"
#include "platform/catalogue/Catalogue.h"
#include "platform/source/ScriptParts.h"
#include "platform/source/SourceList.h"
#include "platform/source/TokenScanner.h"

#include <algorithm>
#include <map>
#include <set>
#include <vector>

namespace {

struct Word {
    // `text` views the source given to WordsOf and the offsets count from its start, so that
    // source must outlive the words.
    std::size_t begin = 0, end = 0;
    std::string_view text;
};

std::vector<Word> WordsOf(std::string_view source)
{
    std::vector<Word> words;
    TokenScanner scanner(source);
    for (auto token = scanner.Next(); token.kind != TokenKind::end; token = scanner.Next())
        if (token.kind != TokenKind::comment && token.kind != TokenKind::continuation
            && token.kind != TokenKind::lineEnd)
            words.push_back({ token.begin, token.end, source.substr(token.begin, token.end - token.begin) });
    return words;
}

bool IsSame(Word const& a, Word const& b)
{
    bool const isText = a.text.front() == '"' || a.text.front() == '\'';
    if (isText || SameName(a.text, b.text))
        return a.text == b.text || !isText;
    auto const type = FindSystemType(a.text); // "int" is "integer"
    return type != ClassRef::unknown && type == FindSystemType(b.text);
}

bool IsValue(Word const& word)
{
    char const first = word.text.front();
    return first == '"' || first == '\'' || (first >= '0' && first <= '9');
}

bool IsBlank(std::string_view text) { return text.find_first_not_of(" \t") == std::string_view::npos; }

// What lies between the words that both have at their beginnings and ends.
struct Difference {
    template<class Same>
    Difference(std::vector<Word> const& a, std::vector<Word> const& b, Same same)
    {
        auto const most = std::min(a.size(), b.size());
        // The second loop counts only words that the first has left over, so the two ends never
        // overlap: for "x" against "x x", `first` is 1 and `behind` stays 0.
        while (first < most && same(a[first], b[first]))
            ++first;
        while (behind < most - first && same(a[a.size() - 1 - behind], b[b.size() - 1 - behind]))
            ++behind;
    }

    std::size_t first = 0, behind = 0;
};

std::string MergeSentence(std::string_view stored, std::string_view before, std::string_view now)
{
    auto const kept = WordsOf(stored), former = WordsOf(before), next = WordsOf(now);
    // Who has written it another way has changed nothing by that.
    bool const isAsWritten = std::ranges::equal(kept, former, IsSame);
    // If the stored and the former text agree, the painters' two versions are compared to the
    // letter: stored "int a", before "integer a", now "integer b" gives "int b". Both lists then
    // have the same length, so a place in `former` is also one in `kept`.
    auto const& compared = isAsWritten ? former : kept;
    auto const stays
        = [&](Word const& a, Word const& b) { return isAsWritten ? a.text == b.text : IsSame(a, b); };
    std::string merged(stored);
    if (kept.size() == next.size()) {
        // From the back, since a replacement of another length shifts the offsets of the words
        // behind it.
        for (auto place = kept.size(); place-- > 0;)
            if (!stays(compared[place], next[place]))
                merged.replace(kept[place].begin, kept[place].text.size(), next[place].text);
    } else {
        Difference const changed(compared, next, stays);
        // No common word stands in front to which the replacement could be attached.
        if (changed.first == 0)
            return std::string(now);
        auto const from = kept[changed.first - 1].end, nextFrom = next[changed.first - 1].end;
        auto const last = kept.size() - changed.behind, nextLast = next.size() - changed.behind;
        auto to = kept[last - 1].end, nextTo = next[nextLast - 1].end;
        // A gap of plain blanks is taken from `now` along with the words; one with a comment or a
        // line break stays as stored.
        if (changed.behind > 0 && IsBlank(stored.substr(to, kept[last].begin - to))) {
            to = kept[last].begin;
            nextTo = next[nextLast].begin;
        }
        merged.replace(from, to - from, now.substr(nextFrom, nextTo - nextFrom));
    }
    return merged;
}

// `stored` is the item with its comments, or the new one itself.
std::string TextOf(SourceList::Item const& stored, bool wasLast, SourceList::Item const& now, bool isLast)
{
    bool const isSame = stored.key == now.key && !now.isRenamed;
    // A comment behind the item stays even when the comma comes or goes. Without one, an item that
    // becomes or ceases to be the last takes what follows it from `now`.
    bool const hasComment = stored.behind.find('/') != stored.behind.npos;
    return std::string(stored.ahead)
        .append(isSame ? stored.words : now.words)
        .append(stored.toComma)
        .append(isLast ? "" : ",")
        .append(hasComment || wasLast == isLast ? stored.behind : now.behind);
}

std::string MergeItems(SourceList const& stored, SourceList const& now)
{
    std::multimap<std::string_view, SourceList::Item const*> kept;
    for (auto const& item : stored.items)
        kept.emplace(item.key, &item);
    std::set<std::string_view> present;
    for (auto const& item : now.items)
        present.insert(item.key);
    auto const take = [&](std::string_view key) -> SourceList::Item const* {
        auto const found = kept.lower_bound(key); // the first of those that say the same
        // Extracting the node uses the item up, so equal keys are handed out one by one in their
        // stored order.
        return found == kept.end() || found->first != key ? nullptr : kept.extract(found).mapped();
    };
    std::string text;
    std::size_t next = 0; // behind the item that was taken last
    for (auto const& item : now.items) {
        auto const* former = take(item.key);
        bool const isObject = item.key.starts_with("this ");
        // With stored items 1, 2, 3 and now 1, 5, 3, the 5 finds no key; the next stored item, 2,
        // is absent from `now`, so 5 takes over its comments.
        if (!former && !isObject && next < stored.items.size() && !present.contains(stored.items[next].key))
            former = take(stored.items[next].key); // a value that was changed
        if (former)
            next = static_cast<std::size_t>(former - stored.items.data()) + 1;
        bool const isLast = &item == &now.items.back();
        text += TextOf(former ? *former : item, former ? next == stored.items.size() : isLast, item, isLast);
    }
    return text;
}

}

std::string MergeWords(std::string_view stored, std::string_view before, std::string_view now,
    NameMap<std::string> const& formerNames)
{
    auto const kept = FindList(stored), former = FindList(before), next = FindList(now, formerNames);
    auto merged = kept && former && next ? MergeSentence(kept->head, former->head, next->head)
                                               .append(MergeItems(*kept, *next))
                                               .append(MergeSentence(kept->tail, former->tail, next->tail))
                                         : MergeSentence(stored, before, now);
    // The merged pieces may together say something else than `now`; then the stored layout is
    // given up.
    return std::ranges::equal(WordsOf(merged), WordsOf(now), IsSame) ? merged : std::string(now);
}

std::optional<std::string> MergeValues(std::string_view stored, std::string_view before, std::string_view now)
{
    if (stored == before)
        return std::string(now);
    auto const kept = WordsOf(stored), former = WordsOf(before), next = WordsOf(now);
    // Equal counts let one index serve all three word lists below.
    if (former.size() != next.size() || !std::ranges::equal(kept, former, IsSame))
        return {};
    std::string merged(stored);
    bool isInList = false; // whose items may have changed places
    for (auto place = kept.size(); place-- > 0;) {
        // Going backwards, "}" enters a list and "{" leaves it.
        isInList = next[place].text == "}" || (isInList && next[place].text != "{");
        if (former[place].text == next[place].text)
            continue;
        if (isInList || !IsValue(former[place]) || !IsValue(next[place]))
            return {};
        merged.replace(kept[place].begin, kept[place].text.size(), next[place].text);
    }
    return merged;
}

std::string MergeFrame(std::string_view stored, std::string_view before, std::string_view now)
{
    auto const kept = SplitScript(stored), former = SplitScript(before), next = SplitScript(now);
    if (kept.lastLine.empty() || next.lastLine.empty())
        return std::string(now);
    // The semicolon stays out of the word comparison and is put back as the stored header has it.
    auto const words
        = [](std::string_view header) { return header.substr(0, header.size() - header.ends_with(';')); };
    return MergeWords(words(kept.header), words(former.header), words(next.header))
        .append(kept.header.ends_with(';') ? ";" : "")
        .append(now.substr(next.header.size(), now.size() - next.header.size() - next.lastLine.size()))
        .append(MergeWords(kept.lastLine, former.lastLine, next.lastLine));
}
