using Quillfern.Engine;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Tests.Ui;

public sealed class ObjectPoolTests : StageTest
{
    private sealed class Tile : Node, IGamePoolable
    {
        public bool InUse { get; set; }
        public int Resets { get; private set; }
        public void InitPoolable() => InUse = true;

        public void ResetPoolable()
        {
            InUse = false;
            Resets++;
        }
    }

    private ObjectPool<Tile> Make(bool allowGrowth = true, int? limit = null) =>
        new ObjectPool<Tile>(Stage.Root, static () => new Tile(), allowGrowth, limit).Prewarm(2);

    [Fact]
    public void The_first_free_one_is_taken_and_the_pool_grows_when_none_is()
    {
        var pool = Make();
        var (first, second, third) = (pool.GetObjectFromPool(), pool.GetObjectFromPool(), pool.GetObjectFromPool());
        Assert.Equal(["Tile_0", "Tile_1", "Tile_2"], pool.Pool.Select(tile => tile.Name));
        Assert.False(third.Active);
        second.Active = true;
        pool.Return(second);
        pool.Return(first);
        Assert.Equal(1, pool.AmountOfActiveObjects);
        Assert.False(second.Active);
        Assert.Same(first, pool.GetObjectFromPool());
    }

    [Fact]
    public void A_full_pool_reuses_its_objects_in_turn()
    {
        var pool = Make(limit: 2);
        var taken = Enumerable.Range(0, 5).Select(_ => pool.GetObjectFromPool()).ToArray();
        Assert.Equal([0, 1, 0, 1, 0], taken.Select(tile => pool.Pool.ToList().IndexOf(tile)));
        Assert.Equal(2, taken[0].Resets);
    }

    [Fact]
    public void An_empty_pool_that_may_not_grow_throws_an_exception_with_the_objects_type()
    {
        var pool = Make(allowGrowth: false);
        pool.GetObjectFromPool();
        pool.GetObjectFromPool();
        Assert.Contains("new Tile as growth", Assert.Throws<InvalidOperationException>(() => pool.GetObjectFromPool()).Message);
        pool.ReturnAllToPool();
        pool.Pool[0].DestroyNow();
        Assert.Same(pool.Pool[1], pool.GetObjectFromPool());
    }
}
