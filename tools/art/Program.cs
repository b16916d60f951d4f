using Art;

if (args[0] == "sheet")
{
    var files = args[4..].Select(file => (Path.GetFileNameWithoutExtension(file), SkiaSharp.SKBitmap.Decode(file))).ToList();
    Sheet.Of(files, int.Parse(args[2]), int.Parse(args[3]), (int)(int.Parse(args[3]) * 1.4f)).Save(args[1]);
    return;
}
var icons = Icons.Load(args[1]);
var scenes = Data.Load(args[2]);
foreach (var name in args[3..])
{
    var watch = System.Diagnostics.Stopwatch.StartNew();
    var scene = scenes[name]!.As<Scene>();
    var picture = scene.Paint(icons, 3);
    using var image = picture.Image(2);
    image.Save($"{args[0]}/{name}.png");
    Console.WriteLine($"{name} {watch.ElapsedMilliseconds} ms");
}
