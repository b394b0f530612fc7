using Quillfern.Engine;
using Quillfern.Engine.Gallery;
using Quillfern.Engine.Ui;
using Quillfern.Game.Gallery;
using Quillfern.Game.Tests.Support;
using Quillfern.Game.Ui;

namespace Quillfern.Game.Tests;

public sealed class GalleryTests : StageTest
{
    /// <summary>The stage fails the test when anything in it logs an error: a missing picture or text, a fault of a frame.</summary>
    [Fact]
    public void Everything_visible_lives_in_each_of_its_states()
    {
        foreach (var exhibit in Exhibits.All)
            foreach (var state in exhibit.States.Prepend(null))
            {
                var node = exhibit.Build();
                state?.Show(node);
                Stage.Root.Add(node);
                Wait(0.6f);
                node.DestroyNow();
                Wait(0.1f);
            }
    }

    /// <summary>In tall windows all is larger, so each popup is also compared with one that was opened there.</summary>
    [Fact]
    public void Every_popup_stands_where_it_stood_however_often_the_window_is_resized()
    {
        foreach (var exhibit in Exhibits.All)
            foreach (var state in exhibit.States.Prepend(null))
            {
                var node = Open(exhibit, state, 1920, 1080);
                var (first, name) = (Places(node), $"{exhibit.Name}/{state?.Name}");
                for (var i = 1; i <= 10; i++)
                {
                    Stage.Resize(800 + 150 * i, 2300 - 150 * i);
                    Wait(0.02f);
                }
                Resize(1024, 768);
                var tall = Places(node);
                Resize(1920, 1080);
                Assert.Equal((name, first), (name, Places(node)));
                node.DestroyNow();
                node = Open(exhibit, state, 1024, 768);
                Assert.Equal((name, Places(node)), (name, tall));
                node.DestroyNow();
            }
    }

    private void Resize(int width, int height)
    {
        Stage.Resize(width, height);
        Wait(0.1f);
    }

    private Node Open(Exhibit exhibit, ExhibitState? state, int width, int height)
    {
        Resize(width, height);
        var node = exhibit.Build();
        state?.Show(node);
        Stage.Root.Add(node);
        Wait(0.8f);
        return node;
    }

    /// <summary>Where everything that can be read or pressed in popups stands.</summary>
    private static string Places(Node node) => string.Join(
        '\n',
        node.Find<PopupLayer>().SelectMany(static popups => popups.Find<Node>())
            .Where(static part => part is Label or Pressable && part.IsActiveInTree)
            .Select(static part => $"{part.Name} {part.WorldPosition.X:0} {part.WorldPosition.Y:0} {part.WorldScale:0.00}"));
}
