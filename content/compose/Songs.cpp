/*
 * Turns a text of numbered notation into finished stereo songs. PlaySongs first reads the whole
 * file into sheets of voices, whose notes are timed in beats; Play then turns beats into seconds,
 * has Sound make each note with the instrument named by the voice, and mixes them. Room and Even
 * finish the song once all voices are in.
 */
#include "Instruments.h"
#include "Sounds.h"

#include <algorithm>
#include <fstream>
#include <map>
#include <sstream>
#include <stdexcept>

using namespace Instruments;

namespace
{
struct Note
{
    int tone, octave; // tone 1 to 7, or the kind of drum; 0 is a rest
    float at, length; // in beats
};

/// Reads numbered notation, `beats` for each word.
std::vector<Note> Read(const std::string& text, float beats, float at)
{
    std::vector<Note> notes;
    std::istringstream words(text);
    for (std::string word; words >> word;)
    {
        if (word == "|") continue;
        // The digits and dashes of a word share its beats: in "1-2" with one beat each sign gets a
        // third, so 1 lasts two thirds and 2 one. Octave marks take no time.
        const float part =
            beats / float(std::ranges::count_if(word, [](char c) { return c == '-' || std::isdigit(c); }));
        for (const char sign : word)
            if (sign == '\'' || sign == ',')
                notes.back().octave += sign == ',' ? -1 : 1;
            else
            {
                if (std::isdigit(sign)) notes.push_back({sign - '0', 0, at, 0});
                notes.back().length += part;
                at += part;
            }
    }
    return notes;
}

// Relies on notes in order of time. Rests count, so a voice can close with silence.
float End(const std::vector<Note>& notes) { return notes.empty() ? 0 : notes.back().at + notes.back().length; }

struct Voice
{
    std::string name;
    // `place` runs from -1, left, to 1, right.
    float loud, place;
    std::vector<Note> notes;
};

/// The five tones that songs use, and how far each lies above the first, in half tones.
constexpr int kTones[] = {1, 2, 3, 5, 6}, kSteps[] = {0, 2, 4, 7, 9};

float Pitch(float tonic, int tone, int octave)
{
    const auto* const found = std::ranges::find(kTones, tone);
    // So 4 and 7 are refused. Tone 5 lies 7 half tones up: 440 becomes 659.3.
    if (found == std::end(kTones)) throw std::invalid_argument("a tone outside the scale: " + std::to_string(tone));
    return tonic * std::exp2(float(octave) + float(kSteps[found - kTones]) / 12);
}

/// Spreads one tone a bar over the strings: so many tones of the scale above it, one every half beat.
std::vector<Note> Spread(const std::vector<Note>& bars)
{
    constexpr int up[] = {0, 3, 5, 7, 8, 7, 5, 3};
    std::vector<Note> notes;
    for (const Note& bar : bars)
        for (int i = 0; i < 8; ++i)
        {
            // Counts in steps of the scale: from tone 5, at index 3, three steps up is index 6,
            // which is tone 2 an octave higher. The bar's tone must be one of the five.
            const int tone = int(std::ranges::find(kTones, bar.tone) - kTones) + up[i];
            notes.push_back({kTones[tone % 5], bar.octave + tone / 5, bar.at + 0.5f * float(i), i ? 2.5f : 4});
        }
    return notes;
}

Wave Sound(const std::string& voice, const Note& note, float tonic, float beat, float before)
{
    const float seconds = note.length * beat;
    // Comes before Pitch, because a drum's number is a kind and not a tone of the scale. Length is
    // ignored.
    if (voice == "drums") switch (note.tone)
        {
        case 1:
            return Drum(72, 1);
        case 2:
            return Drum(138, 0.5f);
        case 3:
            return Block(840);
        default:
            return Gong(112, 4);
        }
    const float pitch = Pitch(tonic, note.tone, note.octave);
    if (voice == "flute") return Flute(pitch, seconds + 0.08f);
    // Slides from the last note if there was one, else from 4% below.
    if (voice == "fiddle") return Fiddle(pitch, seconds + 0.05f, before > 0 ? before : pitch * 0.96f);
    // Plucked strings ring on past short notes.
    if (voice == "zither") return Zither(pitch, std::max(2.2f, seconds));
    if (voice == "harp") return Zither(pitch, std::max(1.6f, seconds), 0.75f);
    if (voice == "lute") return Lute(pitch, std::max(0.9f, seconds));
    if (voice == "bell") return Bell(pitch, 3);
    throw std::invalid_argument("no such voice: " + voice);
}

/// All songs equally loud, with their sharpest peaks rounded off.
Stereo Even(Stereo song)
{
    double power = 0;
    for (const float value : song.left) power += value * value;
    // Measured on the left but applied to both sides, so that the places of the voices stay.
    const float gain = 0.26f / float(std::sqrt(power / double(song.left.size())));
    for (Wave* side : {&song.left, &song.right})
        for (float& value : *side) value = std::tanh(value * gain);
    return song;
}

Stereo Play(std::vector<Voice> voices, float tonic, float beat)
{
    float beats = 0;
    for (const Voice& voice : voices) beats = std::max(beats, End(voice.notes));
    Stereo song{Wave(size_t(beats * beat * kRate)), Wave(size_t(beats * beat * kRate))};
    Noise hand(17); // nobody plays like a clock
    for (const Voice& voice : voices)
        for (float from = 0; from < beats - 0.01f; from += End(voice.notes))
        {
            float before = 0;
            for (const Note& note : voice.notes)
            {
                if (note.tone == 0 || from + note.at > beats - 0.01f)
                {
                    // After a rest the fiddle starts afresh instead of sliding.
                    before = 0;
                    continue;
                }
                const Wave sound = Sound(voice.name, note, tonic, beat, before);
                if (voice.name == "fiddle") before = Pitch(tonic, note.tone, note.octave);
                // Up to 12 ms late, never early.
                const float at = (from + note.at) * beat + hand.Between(0, 0.012f);
                const float loud = voice.loud * hand.Between(0.84f, 1), right = 0.5f + 0.5f * voice.place;
                // The squares of both sides add up to the same power at any place; in the middle
                // each gets 0.71.
                Mix(song.left, sound, at, loud * std::sqrt(1 - right), true);
                Mix(song.right, sound, at, loud * std::sqrt(right), true);
            }
        }
    // Even comes last, so that the loudness includes the room.
    return Even(Room(song, 1.3f, 0.88f, true));
}
} // namespace

std::vector<Song> PlaySongs(const std::filesystem::path& file)
{
    struct Sheet
    {
        std::string name;
        float beat, tonic;
        std::vector<Voice> voices;
    };
    // Half tones from A. "D4" gives -7, or 293.7, and "C5" gives -9 + 12 = 3, or 523.3.
    const std::map<char, int> keys = {{'C', -9}, {'D', -7}, {'E', -5}, {'F', -4}, {'G', -2}, {'A', 0}, {'B', 2}};
    std::vector<Sheet> sheets;
    std::ifstream text(file);
    for (std::string line; std::getline(text, line);)
    {
        std::istringstream words(line);
        std::string word;
        if (line.starts_with('#') || !(words >> word)) continue;
        if (word == "song")
        {
            Sheet& sheet = sheets.emplace_back();
            float tempo;
            std::string key;
            words >> sheet.name >> tempo >> key;
            sheet.beat = 60 / tempo;
            // A key that is too short or has an unknown letter throws here.
            sheet.tonic = 440 * std::exp2(float(keys.at(key.at(0)) + 12 * (key.at(1) - '4')) / 12);
            continue;
        }
        Voice voice{word, 0, 0, {}};
        words >> voice.loud >> voice.place;
        std::string notes;
        std::getline(words, notes);
        // With no song yet the index wraps round to a huge one and `at` throws, so a voice line
        // cannot come first.
        std::vector<Voice>& voices = sheets.at(sheets.size() - 1).voices;
        // A line continues the voice just above it if name and loudness agree; `place` is not
        // compared, and the first one holds. Two parts for one instrument in a row need different
        // loudness.
        const bool goesOn = !voices.empty() && voices.back().name == word && voices.back().loud == voice.loud;
        Voice& into = goesOn ? voices.back() : voices.emplace_back(voice);
        // A new voice starts at beat 0, a continued one where it ended. Each harp word fills a bar
        // of 4 beats.
        std::vector<Note> read = Read(notes, word == "harp" ? 4 : 1, End(into.notes));
        if (word == "harp") read = Spread(read);
        into.notes.insert(into.notes.end(), read.begin(), read.end());
    }
    std::vector<Song> songs;
    // Played only after the whole file is read, so a bad key stops the work early.
    for (const Sheet& sheet : sheets) songs.push_back({sheet.name, Play(sheet.voices, sheet.tonic, sheet.beat)});
    return songs;
}
