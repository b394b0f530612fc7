using Quillfern.Game.Items;
using Quillfern.Game.Ui;
using Quillfern.Protocol.Wheels;

namespace Quillfern.Game.Wheels;

/// <summary>A wheel that the player can turn.</summary>
/// <param name="TokenId">What a turn costs; 0 for the free one of every day.</param>
public sealed record SpinningWheelItem(SpinningWheelConfigData Config, int TokenId = 0) : IPopupArguments<SpinningWheelPopup>
{
    public bool IsDaily => TokenId == 0;

    public long Tokens => InventoryManager.Instance.GetInventoryAmount(TokenId);

    public bool CanSpin => IsDaily ? SpinningWheelManager.Instance.IsDailySpinnerActive : Tokens > 0;
}
