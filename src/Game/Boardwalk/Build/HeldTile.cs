using Quillfern.Engine;
using Quillfern.Game.Boardwalk.Street;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Core.Sounds;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Boardwalk.Build;

/// <summary>Lifts the middle tile out of the street and puts it back. Only one tile is lifted at a time.</summary>
internal sealed class HeldTile(BoardView street, BoardwalkData board, Node onStreet)
{
    private RaisedTile? m_Tile;
    private TileBalloon? m_Balloon;

    public void Turn(int tile)
    {
        if (m_Tile is null) Lift(tile);
        else LayBack();
    }

    /// <summary>Updates the balloon of the lifted tile, since prices, cards or money may have changed.</summary>
    public void Refresh()
    {
        if (m_Tile is null || m_Balloon is null) return;
        m_Balloon.Destroy();
        onStreet.Add(m_Balloon = Balloon(street.LookOf(street.Lifted)));
        Place();
    }

    /// <summary>Moves the lifted tile to the height that suits the window's shape.</summary>
    public void Place()
    {
        m_Tile?.Y = WindowShape.IsTall ? -112 : -90;
        m_Balloon?.Y = WindowShape.IsTall ? 114 : 142;
        m_Balloon?.Fit(Stage.Current.Screen.Canvas.X / onStreet.WorldScale);
    }

    public void LayBack()
    {
        if (m_Tile is null) return;
        m_Tile.LieDown(() => street.Lifted = -1);
        m_Balloon?.Shrink();
        (m_Tile, m_Balloon) = (null, null);
    }

    private void Lift(int tile)
    {
        // While the previous tile is still on its way back, no other tile is lifted.
        if (street.Lifted >= 0) return;
        SoundManager.Instance.PlaySound(SoundNames.CLICK_TILE, oneShot: true);
        var look = street.LookOf(tile);
        street.Lifted = tile;
        onStreet.Add(m_Tile = new RaisedTile(look, board.BoardwalkLevel));
        onStreet.Add(m_Balloon = Balloon(look));
        Place();
        m_Tile.Rise();
        m_Balloon.Grow();
    }

    private static TileBalloon Balloon(TileLook look) =>
        new(look, Wallet.Instance.ShownBoardMoney, () => BoardwalkManager.Instance.UpgradeTile(look.Tile));
}
