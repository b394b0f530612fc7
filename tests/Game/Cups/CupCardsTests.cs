using Quillfern.Engine;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Lobby.Hub;

namespace Quillfern.Game.Tests.Cups;

public sealed class CupCardsTests : StageTest
{
    [Fact]
    public void Nothing_on_a_locked_card_is_brighter_than_the_card_except_its_lock()
    {
        ShowExhibit("Cup cards");
        var open = Stage.Root.Find<HubPanel>().Where(static card => !card.IsClosed).ToArray();
        Assert.Equal(3, open.Length);
        foreach (var card in open)
        {
            card.Lock(level: 1);
            // Nodes are found in the order in which they are drawn.
            var pictures = card.Find<Image>().ToList();
            var shade = pictures.FindIndex(image => image.Picture == Stage.Host.Pictures["lobby/card_dusk"]);
            Assert.All(pictures.Skip(shade + 1), static image => Assert.True(IsOnLock(image)));
        }

        static bool IsOnLock(Node? node) => node is not null && (node is TableLock || IsOnLock(node.Parent));
    }
}
