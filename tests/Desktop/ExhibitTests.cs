using Quillfern.Desktop.Gallery;
using Quillfern.Desktop.Tests.Support;
using Quillfern.Game.Gallery;

namespace Quillfern.Desktop.Tests;

public sealed class ExhibitTests
{
    public static TheoryData<string> Names { get; } =
        [.. Exhibits.All.SelectMany(static exhibit => exhibit.States.Select(state => $"{exhibit.Name}/{state.Name}").Prepend(exhibit.Name))];

    [DrawnTheory, MemberData(nameof(Names))]
    public void Is_built_drawn_and_closed_without_an_error(string name) => OneWindow.With((window, stage) =>
    {
        stage.Root.Add(ExhibitPicture.Build(Exhibits.All, name));
        window.Play(stage, seconds: 0.5f);
        using var picture = window.Look(stage);
        Assert.Contains(picture.Pixels, pixel => pixel != picture.GetPixel(0, 0));
    });
}
