/*
 * Makes the pictures, sheets, fonts, tables and sounds of a folder from their recipes, and only
 * those whose stamp has changed. A stamp is a hash of all that a file is made from; those of the
 * last run are read from .stamps, and those of this run gather in after_. Pictures and sounds are
 * made on several threads, which share the stamps and the complaints under one mutex. An error
 * costs only the file it belongs to and makes the result false. Clearing away comes last, since it
 * removes whatever this run hasn't entered.
 */
#include "tools/build.h"

#include <fmt/format.h>

#include <atomic>
#include <chrono>
#include <fstream>
#include <functional>
#include <map>
#include <mutex>
#include <pugixml.hpp>
#include <thread>

#include "tools/drawing.h"
#include "tools/recipes.h"
#include "tools/sounds.h"
#include "tools/words.h"

namespace art {
namespace {

// Counted up when the program itself draws or writes differently.
constexpr int version = 1;

std::string stampOf(const std::string& contents) {
    // FNV-1a with 64 bits. The cast makes bytes above 127 count the same whether char is signed or
    // not.
    std::uint64_t hash = 14695981039346656037ull;
    for (const char c : contents) hash = (hash ^ static_cast<unsigned char>(c)) * 1099511628211ull;
    return fmt::format("{:016x}", hash);
}

// A sheet or picture on its way: whoever draws its last picture also writes it.
struct Job {
    const Output* output = nullptr;
    // This list, surfaces and kept run beside output->pictures: the same index means the same
    // picture.
    std::vector<std::string> svgs;
    std::vector<Surface> surfaces;
    std::vector<Place> kept;  // what trimming left of each picture
    // Pictures still to be drawn. It is set before the threads start, and the one that brings it
    // to 0 writes the file.
    std::atomic<std::size_t> left = 0;
    std::atomic<bool> failed = false;
    std::string stamp;
};

std::string fileOf(const Output& output) {
    if (output.sheet) return output.name + ".png";
    std::filesystem::path name = output.name;
    return name.replace_extension().string() + (output.scale == 2 ? "@2x.png" : ".png");
}

// White pictures are drawn smaller, at the scale divided by three. writeSheet gives their frames a
// scale of their own to make up for it.
double scaleOf(const Output& output, const Picture& picture) { return picture.white ? output.scale / 3 : output.scale; }

void writeSheet(const Job& job, const std::filesystem::path& folder) {
    // Pictures that look the same share their place.
    std::vector<Place> places;
    std::vector<const Surface*> different;
    std::map<std::string, std::size_t> bySvg;
    // Takes the surface only the first time an SVG turns up. For A, B, A the list holds the first
    // two, and bySvg leads the third picture to place 0.
    for (std::size_t index = 0; index < job.svgs.size(); ++index)
        if (bySvg.emplace(job.svgs[index], different.size()).second) different.push_back(&job.surfaces[index]);
    // packPage also fills places, in the order of different, so this has to come before the frames
    // are written.
    writePng(packPage(different, places), folder / fileOf(*job.output));
    pugi::xml_document document;
    auto sheet = document.append_child("sheet");
    sheet.append_attribute("image") = fileOf(*job.output).c_str();
    sheet.append_attribute("scale") = job.output->scale;
    for (std::size_t index = 0; index < job.svgs.size(); ++index) {
        const Picture& picture = job.output->pictures[index];
        // The numbers in bySvg count the different pictures, not all of them, and so fit places.
        const Place& place = places[bySvg.at(job.svgs[index])];
        auto frame = sheet.append_child("frame");
        frame.append_attribute("name") = picture.name.c_str();
        frame.append_attribute("x") = place.x;
        frame.append_attribute("y") = place.y;
        frame.append_attribute("width") = place.width;
        frame.append_attribute("height") = place.height;
        if (picture.white) frame.append_attribute("scale") = scaleOf(*job.output, picture);
        // Points that the drawing and the game share, from the frame's upper left corner.
        const auto point = [&](const std::string& text, const char* x, const char* y) {
            if (text.empty()) return;
            const auto at = numbers(text);
            const double scale = scaleOf(*job.output, picture);
            const Place& kept = job.kept[index];
            // Goes the way of the drawing: from the centre, times zoom, to pixels, less what
            // trimming cut off. With width 100, centre 50, zoom 1, scale 2 and 15 pixels trimmed,
            // x 20 becomes 20 * 2 - 15 = 25.
            frame.append_attribute(x) = (picture.width / 2 + (at[0] - picture.centreX) * picture.zoom) * scale - kept.x;
            frame.append_attribute(y) =
                (picture.height / 2 + (at[1] - picture.centreY) * picture.zoom) * scale - kept.y;
        };
        point(picture.origin, "originX", "originY");
        point(picture.pivot, "pivotX", "pivotY");
        if (!picture.moves.empty()) frame.append_attribute("moves") = picture.moves.c_str();
        if (!picture.swing.empty()) {
            const auto degrees = numbers(picture.swing);
            frame.append_attribute("back") = degrees[0];
            frame.append_attribute("struck") = degrees[1];
        }
        // Leaves the rest of the loop out, so attributes that don't depend on insets belong above
        // this line.
        if (picture.insets.empty()) continue;
        const auto insets = numbers(picture.insets);
        const char* const sides[]{"left", "top", "right", "bottom"};
        // One number serves all four sides, otherwise four are due. With two or three, at throws,
        // and draw reports the sheet.
        for (std::size_t side = 0; side < 4; ++side)
            frame.append_attribute(sides[side]) = insets.at(insets.size() == 1 ? 0 : side) * job.output->scale;
    }
    document.save_file((folder / (job.output->name + ".plist")).c_str(), " ");
}

// Fonts name the frames that show their characters, so that digits stay on the page of their sheet.
std::map<std::string, std::string> fontFiles(const std::vector<Output>& outputs) {
    std::map<std::string, pugi::xml_document> documents;
    for (const Output& output : outputs)
        for (const Picture& picture : output.pictures) {
            // Only the first colon divides, so a font can show a colon too: "digits::" is the text
            // ":" in digits.
            const std::size_t colon = picture.glyph.find(':');
            if (colon == std::string::npos) continue;
            auto& document = documents[picture.glyph.substr(0, colon)];
            auto font = document.document_element();
            // The first glyph of a font creates it and settles its sheet; glyphs found later are
            // added to that.
            if (!font) {
                font = document.append_child("font");
                font.append_attribute("sheet") = output.name.c_str();
            }
            // The first gap given counts for the whole font, later ones are passed over.
            if (!picture.gap.empty() && !font.attribute("gap")) font.append_attribute("gap") = picture.gap.c_str();
            auto glyph = font.append_child("glyph");
            glyph.append_attribute("text") = picture.glyph.substr(colon + 1).c_str();
            glyph.append_attribute("frame") = picture.name.c_str();
        }
    std::map<std::string, std::string> files;
    for (const auto& [name, document] : documents) {
        std::ostringstream text;
        document.save(text, " ");
        files[name + ".font"] = text.str();
    }
    return files;
}

// Calls work once for each index below count, in no fixed order, and returns when all calls are
// done. That is why the callers may hand over references to their locals and read the results
// without a lock. An exception that left work would end the program.
void inParallel(std::size_t count, const std::function<void(std::size_t)>& work) {
    std::atomic<std::size_t> next = 0;
    std::vector<std::thread> threads;
    // The library may answer 0 if it doesn't know the number of cores.
    const std::size_t cores = std::max(1u, std::thread::hardware_concurrency());
    for (std::size_t thread = 0; thread < std::min(cores, count); ++thread)
        threads.emplace_back([&] {
            // Each thread fetches its next index when it is free, so one long piece of work
            // doesn't hold up the others.
            for (std::size_t index; (index = next++) < count;) work(index);
        });
    for (std::thread& thread : threads) thread.join();
}

// One run of the program: what stands in the folder, what belongs there, and whether all of it could be made.
class Run {
public:
    Run(std::filesystem::path source, std::filesystem::path folder);
    void drawPictures();
    void playSounds();
    void clearAway();  // what no recipe makes any more
    bool complete() const { return complete_; }

private:
    void complain(const std::string& text);
    // A file belongs there, made of what the stamp stands for. False if it is there already.
    bool isDue(const std::string& file, const std::string& stamp);
    void forget(const std::string& file);  // it can't be made
    void describe(const Recipes& recipes, Job& job);
    void draw(Job& job, std::size_t index);

    const std::filesystem::path source_, folder_;
    // What is in after_ at the end counts as made: it is written to .stamps, and clearAway spares
    // it.
    std::map<std::string, std::string> before_, after_;  // stamps by file
    // Guards after_, complete_ and the printing while threads run.
    std::mutex mutex_;
    bool complete_ = true;
};

Run::Run(std::filesystem::path source, std::filesystem::path folder)
    : source_(std::move(source)), folder_(std::move(folder)) {
    // One line per file, the stamp and then the name, which may hold spaces. Without this file
    // before_ stays empty and everything is due.
    std::ifstream in(folder_ / ".stamps");
    for (std::string stamp, name; in >> stamp && std::getline(in >> std::ws, name);) before_[name] = stamp;
}

void Run::complain(const std::string& text) {
    const std::lock_guard guard(mutex_);
    complete_ = false;
    fmt::print(stderr, "{}\n", text);
}

bool Run::isDue(const std::string& file, const std::string& stamp) {
    const std::lock_guard guard(mutex_);
    // Entered before the file is made, and also if it needn't be. Whoever then fails to make it
    // has to call forget.
    after_[file] = stamp;
    const auto known = before_.find(file);
    // A file that someone deleted is made again, though its stamp still fits.
    return known == before_.end() || known->second != stamp || !std::filesystem::exists(folder_ / file);
}

void Run::forget(const std::string& file) {
    const std::lock_guard guard(mutex_);
    after_.erase(file);
}

// Its pictures as SVG, and the stamp of all that they depend on.
void Run::describe(const Recipes& recipes, Job& job) {
    // version is part of the stamps of pictures and sounds, so counting it up makes all of them
    // due. Fonts and tables go by their text alone.
    std::string all = fmt::format("{} {}", version, job.output->scale);
    for (const Picture& picture : job.output->pictures) {
        std::string svg;
        try {
            svg = recipes.svg(picture);
        } catch (const std::exception& error) {
            complain(fmt::format("{}: {}: {}", picture.source, picture.name, error.what()));
            // The loop goes on, so that one run reports all broken pictures of a sheet; the empty
            // SVG below keeps the indexes in step.
            job.failed = true;
        }
        if (picture.white) svg += "<!--white-->";  // it shares no place with the coloured one
        // Name and insets don't show in the SVG but are written to the sheet, so a change in them
        // has to change the stamp too. The same goes for the settings below.
        all += fmt::format("\n{} {} {}", picture.name, picture.insets, svg);
        if (picture.trim) all += " trim";
        for (const auto& [key, value] : {std::pair{"origin", &picture.origin},
                                         {"pivot", &picture.pivot},
                                         {"moves", &picture.moves},
                                         {"swing", &picture.swing}})
            if (!value->empty()) all += fmt::format(" {}={}", key, *value);
        job.svgs.push_back(std::move(svg));
    }
    job.stamp = stampOf(all);
}

// One of its pictures. The last one is followed by the file.
void Run::draw(Job& job, std::size_t index) {
    // Called from several threads for the same job. Each touches only the surface and the place of
    // its own index, so these need no lock.
    const Picture& picture = job.output->pictures[index];
    try {
        // A picture without a width is as large as what it shows: drawn on a canvas of 1000 by 500
        // and then trimmed.
        const bool natural = picture.width <= 0;
        job.surfaces[index] = drawSvg(job.svgs[index], natural ? 1000 : picture.width, natural ? 500 : picture.height,
                                      scaleOf(*job.output, picture), natural || picture.trim, &job.kept[index]);
        if (picture.white) whiten(job.surfaces[index]);
    } catch (const std::exception& error) {
        complain(fmt::format("{}: {}: {}", picture.source, picture.name, error.what()));
        job.failed = true;
    }
    // A failed picture counts down as well, or nobody would be last. The others have stored their
    // surfaces before they counted, so the last one finds them complete.
    if (--job.left > 0) return;
    const std::string file = fileOf(*job.output);
    // One bad picture costs the whole sheet: without a stamp it is tried again in the next run.
    if (job.failed) return forget(file);
    try {
        if (job.output->sheet)
            writeSheet(job, folder_);
        else
            writePng(job.surfaces[0], folder_ / file);
    } catch (const std::exception& error) {
        complain(fmt::format("{}: {}", job.output->name, error.what()));
        forget(file);
    }
    // Frees the pixels now, as jobs lives until all sheets are drawn.
    job.surfaces.clear();
}

void Run::drawPictures() {
    const auto start = std::chrono::steady_clock::now();
    const Recipes recipes(source_ / "art");
    for (const std::string& error : recipes.errors()) complain(error);
    const auto& outputs = recipes.outputs();
    // Has its full size from the start, because the work list below points into it and a Job with
    // its atomics can't be moved.
    std::vector<Job> jobs(outputs.size());
    // Building the SVGs is spread over the threads too. Each call fills a job of its own.
    inParallel(outputs.size(), [&](std::size_t index) {
        jobs[index].output = &outputs[index];
        describe(recipes, jobs[index]);
    });

    std::vector<std::pair<Job*, std::size_t>> work;
    std::size_t made = 0;
    for (Job& job : jobs) {
        const std::string file = fileOf(*job.output);
        // For example a sheet named a and a picture a.png at scale 1, which would both be a.png.
        // Read without a lock, since no thread is running here.
        if (after_.contains(file)) complain(fmt::format("{}: made twice", file));
        // A job that failed never reaches isDue, so its old file isn't entered and clearAway
        // removes it. One without pictures would have nobody to write it.
        if (job.failed || job.svgs.empty() || !isDue(file, job.stamp)) continue;
        job.surfaces.resize(job.svgs.size());
        job.kept.resize(job.svgs.size());
        job.left = job.svgs.size();
        // Single pictures are handed out instead of whole sheets, so that several threads can draw
        // one large sheet.
        for (std::size_t index = 0; index < job.svgs.size(); ++index) work.emplace_back(&job, index);
        ++made;
    }
    inParallel(work.size(), [&](std::size_t item) { draw(*work[item].first, work[item].second); });

    auto texts = fontFiles(outputs);
    for (const auto& [name, rows] : recipes.tables()) texts[name] = fmt::format("<table>\n{}</table>\n", rows);
    for (const auto& [name, text] : texts) {
        // The finished text is its own stamp, as making it costs little.
        if (!isDue(name, stampOf(text))) continue;
        std::filesystem::create_directories((folder_ / name).parent_path());
        std::ofstream(folder_ / name) << text;
    }
    if (made > 0)
        fmt::print("{} sheets and pictures drawn in {:.1f} s\n", made,
                   std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count());
}

void Run::playSounds() {
    const auto sounds = readSounds(source_ / "sound");
    inParallel(sounds.size(), [&](std::size_t index) {
        const Sound& sound = sounds[index];
        const std::string name = sound.name + ".wav";
        // Holds all settings and parts of the sound, so a change in one of them is enough to make
        // it due.
        std::string all = fmt::format("{} {}", version, fmt::join(sound.settings, " "));
        for (const auto& part : sound.parts) all += fmt::format("\n{}", fmt::join(part, " "));
        if (!isDue(name, stampOf(all))) return;
        try {
            const std::string file = playSound(sound);
            std::filesystem::create_directories((folder_ / name).parent_path());
            // Binary, or some platforms would change line ends within the sound.
            std::ofstream(folder_ / name, std::ios::binary) << file;
        } catch (const std::exception& error) {
            complain(fmt::format("{}: {}: {}", sound.source, sound.name, error.what()));
            forget(name);
        }
    });
}

void Run::clearAway() {
    for (const auto& [name, stamp] : before_)
        if (!after_.contains(name)) {
            std::error_code ignored;
            std::filesystem::remove(folder_ / name, ignored);
            // A sheet has its .plist beside the picture, which .stamps doesn't list. Where there
            // is none, the error is ignored.
            std::filesystem::remove((folder_ / name).replace_extension(".plist"), ignored);
        }
    std::ofstream stamps(folder_ / ".stamps");
    // In the form that the constructor reads. Forgotten files are missing here, which makes them
    // due in the next run.
    for (const auto& [name, stamp] : after_) stamps << stamp << ' ' << name << '\n';
}

}  // namespace

bool build(const std::filesystem::path& source, const std::filesystem::path& folder) {
    Run run(source, folder);
    run.drawPictures();
    run.playSounds();
    // Needs both steps above to be through: any file they hadn't entered yet would be taken for an
    // old one and removed.
    run.clearAway();
    return run.complete();
}

}  // namespace art
