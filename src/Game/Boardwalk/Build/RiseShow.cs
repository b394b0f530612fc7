using System.Collections;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.Game.Boardwalk.Street;
using Quillfern.GameBase.Core.Sounds;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Boardwalk.Build;

/// <summary>
/// Shows the change to the next board: the street moves to the tile where the piece begins there. Then fireworks begin, and tile after tile
/// jumps and loses its houses, from the middle outwards. At the end, the piece lands. A press anywhere speeds this up.
/// </summary>
/// <param name="onStreet">The layer above the street, which is enlarged together with the street.</param>
internal sealed class RiseShow(BoardView street, BoardwalkData board, Node onStreet) : Node
{
    private const int FARTHEST = 8;
    private const float JUMP = 1.2f, BETWEEN_TILES = 0.075f, FLASH_SECONDS = 0.5f, LANDING_SECONDS = 1.1f;

    private bool m_IsHurried;

    /// <summary>Called when the first tile jumps.</summary>
    public required Action Begun { private get; init; }

    /// <summary>Called when the next board is in place.</summary>
    public required Action Turned { private get; init; }

    public IEnumerator Play()
    {
        Add(new Blocker(0, () => m_IsHurried = true));
        street.TakeToken();
        var arrival = street.GoTo(board.CurrentIndex);
        yield return new Until(() => arrival.IsOver || m_IsHurried);
        street.Jump(board.CurrentIndex);
        SoundManager.Instance.PlaySound(SoundNames.UPGRADE_BOARD);
        Begun();
        TileLight.Shine(onStreet, street.Seen(board.CurrentIndex, 0, 0.5f));
        FireworkManager.Instance.Celebrate(3, inRings: false, isHigh: false, pace: 0.33f);
        for (var way = 0; way <= FARTHEST; way++)
        {
            foreach (var aside in way == 0 ? [0] : (int[])[way, -way])
            {
                var tile = (street.CentreTile + aside + board.Tiles.Count) % board.Tiles.Count;
                street.Refresh(board.Tiles[tile]);
                street.GiveWay(tile, -JUMP);
            }
            yield return new WaitForSecondsOrUntil(BETWEEN_TILES, () => m_IsHurried);
        }
        // The flash is added to the parent node, so that it fades even after this show has ended.
        var flash = new Shade(Colour.White) { Stretch = 0 };
        Parent!.Add(flash);
        flash.TweenAlpha(0, FLASH_SECONDS, Ease.OutQuad).OnComplete(flash.Destroy);
        street.Lay();
        street.DropToken(board.CurrentIndex, SoundNames.WALK_TOKEN);
        Turned();
        yield return new WaitForSecondsOrUntil(LANDING_SECONDS, () => m_IsHurried);
    }
}
