namespace Art;

/// <summary>Shades and colours a <see cref="BodyForm"/>.</summary>
public sealed class BodyPaint
{
    private readonly Body body;
    private readonly Picture picture;
    private readonly BodyForm form;
    private readonly float keyX;
    private readonly float keyY;
    private readonly float keyZ;

    public BodyPaint(Body body, Picture picture, BodyForm form)
    {
        this.body = body;
        this.picture = picture;
        this.form = form;
        var key = body.Key ?? [picture.Light.X < picture.Width / 2 ? -0.55f : 0.55f, -0.62f, 0.62f];
        var length = MathF.Sqrt(key[0] * key[0] + key[1] * key[1] + key[2] * key[2]);
        (keyX, keyY, keyZ) = (key[0] / length, key[1] / length, key[2] / length);
    }

    private float Unit => picture.Unit;

    public void Lay()
    {
        if (body.Aura > 0)
            Spread(
                form.Hull.Blurred(7 * Unit),
                (at, glow, hull) =>
                    picture.Shine(at, (WideColour)(body.AuraColour ?? picture.Light.Colour) * (glow * (1f - hull) * body.Aura))
            );
        if (body.Shadow > 0)
            Spread(
                form.Hull.Blurred(body.ShadowSize * Unit),
                (at, shade, hull) =>
                {
                    var amount = Clamp(shade * body.Shadow) * (1f - hull);
                    if (picture.Transparent)
                        picture.Block(at, new Colour(0.004f, 0.004f, 0.01f), amount);
                    else
                        picture.Cover(at, new Colour(0.004f, 0.004f, 0.01f), amount);
                }
            );
        PaintSkin();
        if (body.GapGlow is { } glow)
        {
            var gaps = form.Hull.Like();
            gaps.ForEach(at => gaps.Write(at, Clamp(form.Hull.Read(at) - form.SvgPaths.Read(at))));
            Spread(gaps.Blurred(4.5f * Unit), (at, light, _) => picture.Shine(at, (WideColour)glow * (light * 0.6f)));
        }
        foreach (var eye in body.Eyes)
        {
            var place = body.Shapes[eye.Of].Find(eye.X, eye.Y);
            new Glow
            {
                X = place.X,
                Y = place.Y,
                Radius = eye.R,
                Colour = eye.Colour,
                Power = eye.Power,
            }.Draw(picture);
        }
    }

    private void Spread(Plane around, Action<int, Wide, Wide> paint) =>
        picture.ForEach(around, (from, to, _, _) => paint(to, around.Read(from), form.Hull.Read(from)));

    private void PaintSkin()
    {
        var light = picture.Light;
        var seed = picture.Seed;
        var hull = form.Hull;
        var drawn = form.SvgPaths;
        var height = form.Height;
        var down = height.Stride;
        var small = body.SecondRamp is not null && body.SmallPieces > 0 ? drawn.SmallPieces(body.SmallPieces) : null;
        var figure = body.Figure ? picture.MarkFigure() : null;
        var covered = form.Covered;
        float top = covered.Top / Unit;
        float tall = (covered.Bottom - covered.Top) / Unit + 1;
        float wide = (covered.Right - covered.Left) / Unit + 1;
        float middle = (covered.Left + covered.Right) / 2f / Unit;
        WideColour rimColour = body.RimColour ?? light.Colour,
            fillColour = new Colour(0.0296f, 0.0343f, 0.0762f);
        var spots = body
            .Spots.Select(spot =>
                (Place: body.Shapes[spot.Of].Find(spot.X, spot.Y), R: spot.R * body.Shapes[spot.Of].Size / 512, spot.Ramp, spot.Soft)
            )
            .ToArray();
        var halfway = MathF.Sqrt(keyX * keyX + keyY * keyY + (keyZ + 1) * (keyZ + 1));

        picture.ForEach(
            hull,
            (at, there, u, v) =>
            {
                var cover = hull.Read(at);
                if (!Any(cover > 0.004f))
                    return;
                Wide nx = (height.Read(at - 1) - height.Read(at + 1)) * 0.5f,
                    ny = (height.Read(at - down) - height.Read(at + down)) * 0.5f;
                var nz = 1f / Sqrt(nx * nx + ny * ny + body.Flatness * body.Flatness);
                nx *= nz;
                ny *= nz;
                nz *= body.Flatness;

                // Brightness depends on the normal, the depth of a fold, the distance from the lit side and the height.
                var facing = nx * keyX + ny * keyY + nz * keyZ;
                var fold = Clamp((height.Read(at) - form.Broad.Read(at)) * (0.5f / Unit), -1, 1);
                var low = (v - top) * (1 / tall);
                var value =
                    Power(facing * 0.5f + 0.5f, 3.1f) * body.Gain
                    + ((u - middle) * (keyX / wide) + (v - (top + tall / 2)) * (keyY / tall)) * body.Side
                    + fold * body.Cavity
                    + (Noise.Clouds(u * (1 / 26f), v * (1 / 26f), 4, seed + 92) - 0.5f) * body.Mottle
                    - (low - 0.35f) * body.Fall;
                if (form.Hair is not null)
                    value += form.Hair.Read(at) * 0.07f;
                if (body.Metal)
                {
                    var slope = ny * 0.9f + nx * 0.25f;
                    value = Mix(
                        value,
                        Clamp(0.5f - slope * 0.75f + Sin(slope * 7.5f + nx * 3f) * 0.38f) * (facing * 0.5f + 0.55f),
                        Same(0.62f)
                    );
                }
                value = Pick(value > 0.62f, (value - 0.62f) * 0.62f + 0.62f, value);
                // Quantise to a few tones, as a painter would.
                var tone = value * 6f;
                value = Mix(value, (Floor(tone) + Smooth(0.2f, 0.8f, tone - Floor(tone))) * (1 / 6f), Same(body.Tones));

                var colour = body.Pearl is null ? body.Ramp.At(value) : Pearl(value, u * 0.9f + v * 0.55f + nx * 26f);
                if (body.SecondRamp is { } second)
                    colour = WideColour.Mix(colour, second.At(value), SecondPart(small, at, u, v, ny, low));
                foreach (var spot in spots)
                {
                    var distance =
                        Hypot(u - spot.Place.X, v - spot.Place.Y) * (1 / spot.R)
                        + (Noise.Clouds(u * (1 / 6f), v * (1 / 6f), 3, seed + 96) - 0.5f) * 0.3f;
                    colour = WideColour.Mix(colour, spot.Ramp.At(value), Smooth(1, 1 - spot.Soft, distance));
                }
                var solid = drawn.Read(at);
                if (body.Inlay is { } inlay)
                    colour = WideColour.Mix(inlay.At(value), colour, solid);
                else if (body.GapGlow is null)
                    colour *= WideColour.Mix(body.Gap * 1.4f, Colour.White, solid);

                // Rim light: the lamp lights the edges that face it, and the night sky the others.
                Wide dx = light.X - u,
                    dy = light.Y - v,
                    far = Hypot(dx, dy) + 1f,
                    edge = Power(1f - nz, body.RimPower),
                    towards = (nx * dx + ny * dy) / far;
                var fade = far * (1 / body.RimReach);
                colour +=
                    rimColour * (edge * Clamp(towards + 0.06f) * body.Rim / (fade * fade + 1f))
                    + fillColour * (edge * Clamp(-towards) * 0.5f);
                if (body.Gloss > 0)
                    colour += Power(Clamp((nx * keyX + ny * keyY + nz * (keyZ + 1)) * (1 / halfway)), body.Shine) * solid * body.Gloss;
                if (body.Glow is { } inner)
                    colour += (WideColour)inner * (Clamp(form.Thickness.Read(at) * (1 / (body.Depth * Unit))) * body.GlowPower);
                if (body.GapGlow is { } glow)
                {
                    var heat = (Noise.Clouds(u * (1 / 12f), v * (1 / 12f), 3, seed + 55) * 1.1f + 0.35f) * body.GapPower;
                    colour = WideColour.Mix((WideColour)glow * heat, colour, solid);
                }

                var haze = Same(body.Haze);
                if (body.Mist is { } mist)
                    haze += Smooth(mist[0], mist[1], v + (Noise.Clouds(u * (1 / 24f), v * (1 / 12f), 3, seed) - 0.5f) * 10f) * mist[2];
                colour = WideColour.Mix(colour, (WideColour)(body.HazeColour ?? picture.Haze) * picture.Reach(u, v), Clamp(haze));

                var amount = cover * body.Opacity;
                if (body.Fade is { } gone)
                    amount *= 1f - Smooth(gone[0], gone[1], v + (Noise.Clouds(u * (1 / 18f), v * (1 / 18f), 3, seed + 4) - 0.5f) * 14f);
                if (body.Ghost is { } ghost)
                    amount *= Mix(ghost, 1, Clamp(edge * 1.5f + (1f - solid) * 0.2f));
                picture.Block(there, colour, amount);
                figure?.Write(there, Max(figure.Read(there), amount));
            }
        );
    }

    private Wide SecondPart(Plane? small, int at, Wide u, Wide v, Wide ny, Wide low) =>
        small is not null ? small.Read(at)
        : body.SecondBelow ? Smooth(0.1f, 0.6f, ny)
        : body.SecondFrom is { } part ? Smooth(part[0], part[1], low)
        : Smooth(0.46f, 0.6f, Noise.Clouds(u * (1 / 18f), v * (1 / 18f), 3, picture.Seed + 95));

    private WideColour Pearl(Wide value, Wide along)
    {
        WideColour sum = default;
        var total = Wide.Zero;
        for (var i = 0; i < body.Pearl!.Length; i++)
        {
            var share = Max(Wide.Zero, Cos((along * (1 / 62f) - i / 3f) * (2 * MathF.PI))) + 0.15f;
            sum += body.Pearl[i].At(value) * share;
            total += share;
        }
        return sum * (1f / total);
    }
}
