/*
 * Compares the engine's generic reading of tables with plain loops over pugixml and reports the
 * ratio. readByHand walks the rows of a file, number() reads one numeric attribute, and a function
 * for each table names its columns. Both sides add up their row counts, which are compared at the
 * end. The paths of the loops are relative, so the program must run from the directory that holds
 * the resource folder.
 */
#include <fmt/format.h>

#include <cstdlib>
#include <pugixml.hpp>

#include "bench/measure.h"
#include "engine/table.h"
#include "model/tables/partnerTables.h"

// The three largest tables of the partners, read by loops as one would write them by hand.
namespace {
template <class Row, class Fill>
std::vector<Row> readByHand(const char* path, const Fill& fill) {
    pugi::xml_document document;
    // A file that can't be read leaves the document empty, and the result has no rows.
    document.load_file(path);
    std::vector<Row> rows;
    // Comments and text between the rows are skipped. The row is made in place first, so what fill
    // leaves alone keeps its default.
    for (const pugi::xml_node node : document.document_element().children())
        if (node.type() == pugi::node_element) fill(node, rows.emplace_back());
    return rows;
}

template <class Number>
void number(const pugi::xml_node& node, const char* name, Number& value) {
    // A missing attribute keeps the value the row already had, as that is passed as the fallback.
    // A number too large for the field is cut to its width: 300 becomes 44 in eight unsigned bits.
    value = static_cast<Number>(node.attribute(name).as_uint(value));
}

std::vector<PartnerTemplateRow> templatesByHand() {
    return readByHand<PartnerTemplateRow>(
        "resource/xml/partnertemplate.xml", [](const pugi::xml_node& node, PartnerTemplateRow& row) {
            number(node, "id", row.itemID);
            number(node, "fuid", row.fuid);
            number(node, "quality", row.quality);
            number(node, "class", row.zhiYe);
            number(node, "zizhi", row.zizhi);
            row.name = node.attribute("name").value();
            number(node, "hp", row.HP);
            number(node, "atk", row.Attack);
            number(node, "def", row.Defense);
            number(node, "hp_v", row.GrowHP);
            number(node, "atk_v", row.GrowAttack);
            number(node, "def_v", row.GrowDefense);
            number(node, "skill", row.skillID);
            number(node, "image", row.image);
            number(node, "jinjie", row.jinjie);
            // For "12,34" strtoul stops at the comma, 12 is kept and the text moves on behind it;
            // after 34 it becomes the empty string, which ends the loop. A missing attribute is
            // empty from the start and adds nothing.
            for (const char* text = node.attribute("tianfu").value(); *text;) {
                char* end = nullptr;
                row.tianfu.push_back(static_cast<std::uint16_t>(std::strtoul(text, &end, 10)));
                text = *end == ',' ? end + 1 : "";
            }
        });
}

std::vector<MonsterRow> monstersByHand() {
    // The numbers of rows are compared later, not their values. A column left out here would make
    // the loop cheaper and the ratio worse without another sign.
    return readByHand<MonsterRow>("resource/xml/monster.xml", [](const pugi::xml_node& node, MonsterRow& row) {
        number(node, "id", row.itemID);
        row.name = node.attribute("name").value();
        number(node, "class", row.zhiYe);
        number(node, "hp", row.HP);
        number(node, "atk", row.Atk);
        number(node, "def", row.Def);
        number(node, "mingzhong", row.Mingzhong);
        number(node, "shanbi", row.Shanbi);
        number(node, "baoji", row.Baoji);
        number(node, "gedang", row.Gedang);
        number(node, "nuqi", row.nuqi);
        number(node, "skill", row.skill);
        number(node, "is_boss", row.isBoss);
        number(node, "image", row.image);
    });
}

std::vector<FairyMagicRow> levelsByHand() {
    return readByHand<FairyMagicRow>("resource/xml/fairymagic.xml", [](const pugi::xml_node& node, FairyMagicRow& row) {
        number(node, "id", row.id);
        number(node, "class", row.zhiYe);
        number(node, "quality", row.quality);
        number(node, "level", row.level);
        number(node, "exp", row.exp);
        number(node, "totalexp", row.totalexp);
        number(node, "add_attack", row.add_attack);
        number(node, "add_def", row.add_def);
        number(node, "add_life", row.add_life);
        number(node, "add_mingzhong", row.add_mingzhong);
        number(node, "add_shanbi", row.add_shanbi);
        number(node, "add_gedang", row.add_gedang);
        number(node, "add_baoji", row.add_baoji);
        number(node, "baoji", row.baoji);
    });
}
}  // namespace

void measureTables() {
    std::size_t read = 0, byHand = 0;
    const auto cost = compare(
        [&] {
            read += engine::readTable<PartnerTemplateRow>("xml/partnertemplate.xml").size();
            read += engine::readTable<MonsterRow>("xml/monster.xml").size();
            read += engine::readTable<FairyMagicRow>("xml/fairymagic.xml").size();
        },
        [&] { byHand += templatesByHand().size() + monstersByHand().size() + levelsByHand().size(); }, 100);
    // byHand holds the rows of all 100 rounds, so the division gives those of one.
    report("reading game tables", cost.ratio(), 1.1, "times",
           fmt::format("loops over pugixml written by hand: {:.2f} ms for {} rows", cost.second, byHand / 100));
    if (read != byHand) report("rows", static_cast<double>(read), static_cast<double>(byHand), "", "rows read by hand");
}
