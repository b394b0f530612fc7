using Quillfern.Game.Gallery;
using Quillfern.Game.Tests.Support;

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
}
