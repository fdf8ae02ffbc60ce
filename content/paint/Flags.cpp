/*
 * Paints flags in two independent sets: waving cloths, one picture for each colour and moment, and
 * house plates, one for each character of a string. Both take numbers from the place in a constant
 * list, so reordering or inserting there changes which picture a name stands for.
 */
#include "Artists.h"
#include "Materials.h"
#include "Path.h"

#include <cmath>

using namespace Materials;

namespace
{
/// A cloth that blows to the left of its pole: five colours, each in the four moments of a wave.
void Cloths(Gallery& gallery)
{
    constexpr uint32_t tones[] = {0xD8CBA6, 0x2F62B0, 0xC0342A, 0x6F4390, 0xD8962A};
    for (size_t design = 0; design < std::size(tones); ++design)
        for (int moment = 0; moment < 4; ++moment)
        {
            // The factor falls from 0.91 at x = 12 to 0 at x = 128, which holds the cloth still at
            // the pole. Each moment adds a quarter turn, so moment 3 leads back to 0.
            const auto wave = [=](float x)
            { return 7 * (1 - x / 128) * std::sin(x * 0.07f + 1.5708f * float(moment)); };
            std::vector<Point> edge;
            for (float x = 128; x >= 12; x -= 4) edge.push_back({x, 16 + wave(x)});
            // Sharing the wave keeps the notch midway between the edges, as 58 is between 16 and
            // 100.
            edge.push_back({30, 58 + wave(30)}); // a swallow's tail
            for (float x = 12; x <= 128; x += 4) edge.push_back({x, 100 + wave(x)});
            const Path cloth = Path::Polygon(edge);
            const Colour tone = Rgb(tones[design]);
            Image image(128, 120);
            image.Fill(cloth, [=](float x, float y)
                       { return tone.Lit(0.92f + 0.02f * wave(x + 12) + 0.08f * Clouds(x, y, 30)); });
            image.Fill(cloth.Outline(4), Gold(10, 110));
            gallery.Add("flag/cloth-" + std::to_string(design + 1) + '-' + std::to_string(moment), image, 1.5f);
        }
}

/// The name of a house on its plate, at the top of a pole.
void Houses(Gallery& gallery)
{
    // In UTF-32 one element is one character, so an index below both picks a name and numbers it:
    // the first gives house-1.
    constexpr std::u32string_view names =
        U"赵钱孙李周吴郑王冯陈褚卫蒋沈韩杨朱秦尤许何吕施张孔曹严华金魏陶姜戚谢邹喻柏水窦章云苏潘葛奚范彭郎鲁韦昌马苗凤"
        U"花方俞任袁柳鲍史唐费廉岑薛雷贺倪汤滕殷罗毕郝邬安常乐于时傅皮卞齐康伍余元卜顾孟平黄和穆萧尹姚邵湛汪祁毛禹狄米"
        U"贝"
        U"明臧计伏成戴谈宋茅庞熊纪舒屈项祝董梁杜阮蓝闵席季麻强贾路娄危江童颜郭梅盛林刁钟徐邱骆高夏蔡田樊胡凌霍虞万支柯"
        U"昝"
        U"管卢莫经房裘缪干解应宗丁宣邓郁单杭洪包诸左石崔吉钮龚";
    for (size_t i = 0; i < names.size(); ++i)
    {
        Image image(84, 132);
        image.Fill(Path::Stroke({{42, 8}, {42, 128}}, 7), Wood(Rgb(0x7A5030)));
        const Path plate = Path::Oval(42, 50, 34, 34);
        image.Glow(plate, 4, Rgb(0x000000, 0.5f), 0, 2);
        image.Fill(plate, Gold(16, 84));
        image.Fill(Path::Oval(42, 50, 28, 28), Lacquer(22, 78, Rgb(0x7A2A20)));
        image.Fill(Path::Text(names.substr(i, 1), 40, {42, 50}), Gradient(30, 70, Rgb(0xFFF4CC), Rgb(0xE6B455)));
        gallery.Add("flag/house-" + std::to_string(i + 1), image, 1.5f);
    }
}
} // namespace

void PaintFlags(Gallery& gallery)
{
    Cloths(gallery);
    Houses(gallery);
}
