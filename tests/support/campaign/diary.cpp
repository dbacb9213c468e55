/*
 * Turns the entries of a campaign into lines of text and into one row of key figures. Small
 * helpers reduce a list of runs to a single number, and a table pairs each figure with its name,
 * format and meaning. Legend, heading and row are all made from that table, so a new column needs
 * one new line there. An entry's account books gold and diamonds from the balance alone, as the
 * difference to the last one noted.
 */
#include "support/campaign/diary.h"

#include <algorithm>
#include <cstdio>
#include <functional>
#include <set>

namespace {

using Runs = std::vector<DiaryEntry>;

// Cuts the text at 199 characters. The format has to suit the types of the values, since the
// compiler can't check it here.
template <class... Values>
std::string printed(const char* format, Values... values) {
    char text[200];
    std::snprintf(text, sizeof text, format, values...);
    return text;
}

// The value may be a member of the entry or a function of it, as std::invoke takes both.
double sum(const Runs& runs, auto value) {
    double total = 0;
    for (const DiaryEntry& run : runs) total += static_cast<double>(std::invoke(value, run));
    return total;
}

// Divides by at least 1, so no runs give 0. With a yes-or-no value it is a share: 3 of 12 runs
// give 0.25.
double mean(const Runs& runs, auto value) {
    return sum(runs, value) / std::max(1.0, static_cast<double>(runs.size()));
}

// Asks for the value once for each run and in their order. longest_wait relies on that, because
// its function counts along. The result is at least 0.
double most(const Runs& runs, auto value) {
    double highest = 0;
    for (const DiaryEntry& run : runs)
        highest = std::max(highest, static_cast<double>(std::invoke(value, run)));
    return highest;
}

double least(const Runs& runs, auto value) {
    // std::ranges::min needs at least one run, so an empty list is answered first.
    return runs.empty() ? 0 : static_cast<double>(std::invoke(value, std::ranges::min(runs, {}, value)));
}

Runs those(Runs runs, auto is_kept) {
    std::erase_if(runs, std::not_fn(is_kept));
    return runs;
}

/// The most runs from one with news to the next.
double longest_wait(const Runs& runs, auto is_news) {
    double wait = 0;
    // A run with news counts 1 and each one after it adds 1: news, none, none, news gives 1, 2, 3,
    // 1 and so 3. The runs after the last news count too.
    return most(runs, [&](const DiaryEntry& run) { return wait = is_news(run) ? 1 : wait + 1; });
}

double longest_same(const Runs& runs, auto value) {
    std::uint64_t last = 0;
    // News is a value unlike the one before. The first run counts 1 even if its value is 0 like
    // the starting value, for then 0 + 1 is reckoned.
    return longest_wait(runs,
                        [&](const DiaryEntry& run) { return std::exchange(last, run.*value) != run.*value; });
}

auto first_visits() {
    // The function remembers the levels it has seen, so each count needs a fresh one from here.
    return [seen = std::set<std::uint16_t>()](const DiaryEntry& run) mutable {
        return seen.insert(run.level_id).second;
    };
}

Runs first_boss_fights(const Runs& runs) {
    Runs first;
    auto is_first = first_visits();
    // is_first is asked last, since asking marks the level as seen. A run that didn't get as far
    // as the boss thus doesn't use up the first try.
    for (const DiaryEntry& run : runs)
        if (run.has_boss && run.boss_seconds > 0 && is_first(run)) first.push_back(run);
    return first;
}

Runs bosses_slain(const Runs& runs) {
    return those(runs, [](const DiaryEntry& run) { return run.has_boss && run.is_won; });
}

bool has_fallen(const DiaryEntry& run) {
    return run.falls > 0;
}

/// The highest, in what a run brings at that time: this one and the two before.
double in_runs(const Runs& runs, auto gold) {
    return most(runs, [&](const DiaryEntry& run) {
        // The window starts two runs earlier, but not before the first: the first run stands
        // alone, the second has two, the sixth takes the fourth to the sixth. It needs the run's
        // place in memory, so the runs must be passed on by reference.
        const Runs recent(std::max(&run, runs.data() + 2) - 2, &run + 1);
        // With 100, 200 and 300 earned the mean is 200, and a purse of 500 is worth 2.5 runs.
        const double income = mean(recent, [](const DiaryEntry& one) { return one.gold.earned; });
        return static_cast<double>(gold(run)) / std::max(1.0, income);
    });
}

struct Column {
    const char *name, *format, *meaning;
    double (*value)(const Runs&);
};

using Entry = DiaryEntry;
// Each value is a double, so the formats must be made for one. Names of up to seven characters fit
// the width that the legend and the heading give them.
const Column kColumns[] = {
    {"runs", "%.0f", "from the first dungeon on",
     [](const Runs& all) { return static_cast<double>(all.size()); }},
    {"level", "%.0f", "most runs at one hero level",
     [](const Runs& all) { return longest_same(all, &Entry::hero_level); }},
    {"place", "%.0f", "most runs from one new place to the next",
     [](const Runs& all) { return longest_wait(all, first_visits()); }},
    {"row", "%.0f", "most runs of one level in a row",
     [](const Runs& all) { return longest_same(all, &Entry::level_id); }},
    {"gear", "%.0f", "most runs from one better thing to the next",
     [](const Runs& all) {
         return longest_wait(all, [](const Entry& run) { return !run.new_gear.empty(); });
     }},
    {"falls", "%.0f%%", "ordinary runs with a fall",
     [](const Runs& all) { return 100 * mean(those(all, std::not_fn(&Entry::has_boss)), has_fallen); }},
    {"early", "%.0f", "falls in the first three runs",
     [](const Runs& all) {
         // With fewer than three runs it takes those there are.
         return sum(Runs(all.begin(), all.begin() + std::min(std::ssize(all), 3l)), &Entry::falls);
     }},
    {"short", "%.0f", "seconds of the shortest boss fight",
     [](const Runs& all) { return least(bosses_slain(all), &Entry::boss_seconds); }},
    {"long", "%.0f", "and of the longest",
     [](const Runs& all) { return most(bosses_slain(all), &Entry::boss_seconds); }},
    {"drunk", "%.1f", "potions for a boss",
     [](const Runs& all) { return mean(bosses_slain(all), &Entry::boss_potions); }},
    {"first", "%.0f%%", "bosses beaten at the first try, without a fall",
     [](const Runs& all) { return 100 * mean(first_boss_fights(all), std::not_fn(has_fallen)); }},
    {"damage", "%.2f", "taken in an ordinary run; 1 is his whole health",
     [](const Runs& all) { return mean(those(all, std::not_fn(&Entry::has_boss)), &Entry::damage); }},
    {"purse", "%.1f", "the fullest, in what a run brings",
     [](const Runs& all) { return in_runs(all, [](const Entry& run) { return run.gold.most; }); }},
    {"needs", "%.1f", "runs that potions, a training and a level of the weapon cost, at worst",
     [](const Runs& all) { return in_runs(all, [](const Entry& run) { return run.gold_needed; }); }},
    {"ups", "%.0f", "quality-ups", [](const Runs& all) { return sum(all, &Entry::quality_ups); }},
    {"broke", "%.0f", "falls without the diamonds to get up",
     [](const Runs& all) { return sum(all, &Entry::falls_without_diamonds); }},
    {"few", "%.0f", "fewest potions with which he set out",
     [](const Runs& all) { return least(all, &Entry::potions_left); }},
    {"many", "%.0f", "and the most", [](const Runs& all) { return most(all, &Entry::potions_left); }},
};

}  // namespace

void DiaryEntry::Account::Note(std::uint64_t now) {
    // Must come before last is set anew. From 100 to 130 earns 30, then from 130 to 90 spends 40;
    // an equal balance adds 0.
    now > last ? earned += now - last : spent += last - now;
    most = std::max(most, now);
    last = now;
}

std::string DiaryEntry::Heading() {
    return "level hero outcome minutes falls damage potions left  boss    exp   gold  spent  purse diamonds "
           "spent  gear";
}

std::string DiaryEntry::Line() const {
    // The widths follow the words of Heading, so a change to one needs the same in the other. The
    // text of the boss's seconds is a temporary that lives until the whole call is done.
    std::string line = printed(
        "%5d %4lu %-7s %7.1f %5d %6.1f %7d %4d %5s %6lu %6lu %6lu %6lu %8lu %5lu", level_id, hero_level,
        is_won ? "won" : "lost", static_cast<double>(minutes), falls, damage, potions_drunk, potions_left,
        has_boss ? printed("%.0f s", static_cast<double>(boss_seconds)).c_str() : "", experience, gold.earned,
        gold.spent, gold.last, diamonds.earned, diamonds.spent);
    // The first thing is known by its address and gets two spaces before it, the others a comma.
    for (const std::string& thing : new_gear) line += (&thing == new_gear.data() ? "  " : ", ") + thing;
    return line;
}

std::string Diary::Legend() {
    std::string text;
    for (const Column& column : kColumns) text += printed("%-7s %s\n", column.name, column.meaning);
    return text +
           "MB      of the heap after the 5th and the 40th run\nms      the slowest frame, loading left "
           "out\n";
}

std::string Diary::Heading() {
    std::string text;
    for (const Column& column : kColumns) text += printed("%7s", column.name);
    // These last columns aren't in the table; Sum appends their values by hand in the same order.
    return text + "  faults kills      MB seconds    ms";
}

std::string Diary::Sum() const {
    std::string text;
    // Printed twice: first in the column's own format, so that a percent sign joins its number,
    // then set to the right in seven characters.
    for (const Column& column : kColumns)
        text += printed("%7s", printed(column.format, column.value(runs)).c_str());
    return text + printed(" %7zu %5d %3.0f %3.0f %7.0f %5.1f %s", faults.size(), kills, early_heap, late_heap,
                          seconds, slowest_frame, slowest_frame_place.c_str());
}
